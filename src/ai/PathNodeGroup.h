// Routes that actors walk by themselves: nodes, and one-way links between them.
#pragma once

#include <algorithm>
#include <vector>

#include "ai/BehaveBase.h"
#include "runtime/core/Component.h"

struct NodeLink {
    DESCRIBED(NodeLink)

    int _linkToNodeId = 0;
    int _traverseLinkBehaviour = eBehaviourCore::VCS_TRAVERS_LINK_DEFAULT;  // that walks it
};

struct PathNode {
    DESCRIBED(PathNode)

    bool _isHeadNode = false;                                    // where a walk begins
    int _atNodeBehaviour = eBehaviourCore::VCS_AT_NODE_DEFAULT;  // that the actor shows there; 0: the walk ends
    float _stopTimeMin = 0, _stopTimeMax = 0;                    // seconds
    Vec3 _position, _forward;                                    // in the group's space
    std::vector<NodeLink> _nodeLinkData;

    bool _pShouldStopAtNode() const { return _stopTimeMax != 0; }
};

// Nodes are known by their place in the list; -1: none.
class PathNodeGroup : public Component {
    DESCRIBED(PathNodeGroup)
public:
    const PathNode* GetNode(int node) const;  // or none
    Vec3 GetWorldPos(int node) const;
    int GetHeadNode() const;  // the first one if none is marked
    bool HasHeadNode() const { return std::ranges::any_of(_pathNodes, &PathNode::_isHeadNode); }
    int GetNearestNode(Vec3 position) const;
    // A way on that doesn't lead back to the previous node, or none.
    const NodeLink* GetRandomLink(int node, int previousNode) const;
    const NodeLink* GetLinkNearestToDirection(int node, int previousNode, Vec3 direction) const;

    // ---- for tools ----

    int MakeNode(Vec3 worldPosition, Vec3 forward);  // the first one becomes the head
    void RemoveNode(int index);
    void SetHeadNode(int index);
    NodeLink& MakeLink(int from, int to);  // or the one that is there

private:
    std::vector<PathNode> _pathNodes;
};
