namespace G4;

/// <summary>
/// The red dots of one feature, as a tree of named nodes. The feature sets the leaves; every other node is the sum of its children.
/// Each change fires <see cref="TEventType.RedPointNumChange"/> with the module's id and the node's name, from the leaf upwards.
/// Unknown names are ignored.
/// </summary>
public sealed class RedPointModule
{
    static int moduleIDCounter;

    readonly Dictionary<string, RedPointNode> allNodes = [];
    RedPointNode? treeRoot;

    public RedPointModule(RedPointConfig? redPointConfig = null) => Init(redPointConfig);

    public int ModuleID { get; private set; }

    /// <summary>Resets the module and gives it a new id.</summary>
    public void Init(RedPointConfig? redPointConfig = null)
    {
        treeRoot = null;
        allNodes.Clear();
        ModuleID = ++moduleIDCounter;
        if (redPointConfig != null) InitTreeByConfig(redPointConfig);
    }

    /// <summary>Adds all paths below the root of the first one. Stops at the first descriptor without a path.</summary>
    public void InitTreeByConfig(RedPointConfig redPointConfig)
    {
        foreach (var descriptor in redPointConfig.TreeConfig)
        {
            if (descriptor.Hierarchy is not { } path) return;

            var node = treeRoot ??= CreateNode(null, path[0]);
            foreach (string name in path.Skip(1)) node = CreateNode(node, name);
        }
    }

    public RedPointNode? GetNodeByNodeName(string? nodeName) => nodeName == null ? null : allNodes.GetValueOrDefault(nodeName);
    public bool NodeExist(string? nodeName) => GetNodeByNodeName(nodeName) != null;

    /// <summary>Returns -1 for an unknown name.</summary>
    public int GetRedPointNumOfNode(string? nodeName) => GetNodeByNodeName(nodeName)?.redPointNum ?? -1;

    /// <summary>Only works for leaves, and ignores negative numbers.</summary>
    public void SetRedPointNumOfNode(string? nodeName, int num) => SetRedPointNum(GetNodeByNodeName(nodeName), num);

    /// <summary>Ignores negative numbers; use <see cref="SetRedPointNumOfNode"/> to lower a count.</summary>
    public void AddRedPointNumOfNode(string? nodeName, int addNum)
    {
        if (addNum >= 0) SetRedPointNumOfNode(nodeName, GetRedPointNumOfNode(nodeName) + addNum);
    }

    public void SetRedPointNum(RedPointNode? node, int num)
    {
        if (node is { childs.Count: 0 } && num >= 0) Change(node, num);
    }

    /// <summary>Recalculates the node from its children, and then its ancestors as long as their counts change.</summary>
    public void UpdateRedPointNumRecursively(RedPointNode? node)
    {
        if (node != null) Change(node, node.childs.Values.Sum(child => child.redPointNum));
    }

    /// <summary>Fills the list with the names of the children. Leaves it unchanged if the node is unknown.</summary>
    public void GetChildsOfNode(string? nodeName, ref List<string>? childs)
    {
        if (GetNodeByNodeName(nodeName) is not { } node) return;

        (childs ??= []).Clear();
        childs.AddRange(node.childs.Keys);
    }

    /// <summary>Visits parents before their children.</summary>
    public void TraverseRedpointTree(Action<string> callback)
    {
        foreach (var node in treeRoot?.Subtree() ?? []) callback(node.nodeName);
    }

    /// <summary>Without a parent, creates the root if there is none. An existing node isn't moved.</summary>
    public void AddNodeToTree(string nodeName, string? parentName = null)
    {
        if (parentName == null)
            treeRoot ??= CreateNode(null, nodeName);
        else if (GetNodeByNodeName(parentName) is { } parent)
            CreateNode(parent, nodeName);
    }

    /// <summary>Removes the node and its subtree, but doesn't update the counts of its ancestors.</summary>
    public void RemoveNodeFromTree(string? nodeName)
    {
        if (GetNodeByNodeName(nodeName) is not { } node) return;

        if (node == treeRoot) treeRoot = null;
        node.parent?.childs.Remove(node.nodeName);
        node.parent = null;
        foreach (var removed in node.Subtree()) allNodes.Remove(removed.nodeName);
    }

    RedPointNode? CreateNode(RedPointNode? parent, string? nodeName)
    {
        if (string.IsNullOrEmpty(nodeName)) return null;
        if (allNodes.TryGetValue(nodeName, out var existing)) return existing;

        var node = new RedPointNode(nodeName) { parent = parent };
        allNodes.Add(nodeName, node);
        parent?.childs.Add(nodeName, node);
        return node;
    }

    void Change(RedPointNode node, int count)
    {
        if (node.redPointNum == count) return;

        node.redPointNum = count;
        EventMgr.FireEvent(TEventType.RedPointNumChange, ModuleID, node.nodeName);
        UpdateRedPointNumRecursively(node.parent);
    }
}

/// <summary>A node of the tree, with the number shown on its red dot.</summary>
public sealed class RedPointNode(string name)
{
    public string nodeName => name;
    public int redPointNum { get; internal set; }
    public RedPointNode? parent { get; internal set; }
    public Dictionary<string, RedPointNode> childs { get; } = [];

    internal IEnumerable<RedPointNode> Subtree() => childs.Values.SelectMany(child => child.Subtree()).Prepend(this);
}

/// <summary>A path in the tree.</summary>
public sealed class RedPointDesc(string? Key, RedPointDesc? parent = null)
{
    /// <summary>Keys from the root to this node; null if any of them is empty.</summary>
    public IReadOnlyList<string>? Hierarchy { get; } = PathTo(Key, parent);

    public string NodeName => Hierarchy?[^1] ?? "";

    static IReadOnlyList<string>? PathTo(string? key, RedPointDesc? parent)
    {
        if (string.IsNullOrEmpty(key)) return null;
        if (parent == null) return [key];

        return parent.Hierarchy == null ? null : [.. parent.Hierarchy, key];
    }
}

public interface RedPointConfig
{
    IReadOnlyList<RedPointDesc> TreeConfig { get; }
}
