// How able the device is, by what it has: 250 is weak, 1000 is good.
#pragma once

class DeviceAnalyser {
public:
    void CalculateScores();                                                         // of this device
    void CalculateScores(int numProcessors, int systemMemory, int graphicsMemory);  // MB

    float _pOverallScore() const { return _overallScore; }  // the mean of the others
    float _pProcessorScore() const { return _processorScore; }
    float _pRAMScore() const { return _ramScore; }
    float _pGraphicsRAMScore() const { return _graphicsRamScore; }

private:
    float _overallScore = 0, _processorScore = 0, _ramScore = 0, _graphicsRamScore = 0;
};
