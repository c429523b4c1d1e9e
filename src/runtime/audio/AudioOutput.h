// Makes all sources heard.
#pragma once

class AudioOutput {
public:
    // False, after a warning, without a sound card: the game goes on in silence.
    static bool Open();
    static void Close();
};
