// ENet believes what a datagram says: of how many parts a message is, and which others it comes after. So a few bytes
// could take any amount of memory, or of time to sort them in.
#pragma once

struct _ENetHost;

// Whether the datagram that the host has just received on a line is one that an honest client's ENet sends.
bool IsSoundDatagram(const _ENetHost& host);
