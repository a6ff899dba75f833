namespace G4;

/// <summary>
/// The red dots of one feature, as a tree of named nodes: the feature sets the leaves, and every other node is the sum of its children.
/// Each change fires <see cref="TEventType.RedPointNumChange"/> with the module's id and the node's name, from the leaf upward.
/// An unknown name does nothing.
/// </summary>
public sealed class RedPointModule
{
    static int moduleIDCounter;

    readonly Dictionary<string, RedPointNode> allNodes = [];
    RedPointNode? treeRoot;

    public RedPointModule(RedPointConfig? redPointConfig = null) => Init(redPointConfig);

    public int ModuleID { get; private set; }

    /// <summary>Starts afresh, under a new id.</summary>
    public void Init(RedPointConfig? redPointConfig = null)
    {
        treeRoot = null;
        allNodes.Clear();
        ModuleID = ++moduleIDCounter;
        if (redPointConfig != null) InitTreeByConfig(redPointConfig);
    }

    /// <summary>All paths hang under the first one's root. A descriptor without a path ends the list.</summary>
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

    /// <summary>-1 for an unknown name.</summary>
    public int GetRedPointNumOfNode(string? nodeName) => GetNodeByNodeName(nodeName)?.redPointNum ?? -1;

    /// <summary>Only leaves can be set, and not below 0.</summary>
    public void SetRedPointNumOfNode(string? nodeName, int num) => SetRedPointNum(GetNodeByNodeName(nodeName), num);

    /// <summary>Only raises; to lower a count, set it.</summary>
    public void AddRedPointNumOfNode(string? nodeName, int addNum)
    {
        if (addNum >= 0) SetRedPointNumOfNode(nodeName, GetRedPointNumOfNode(nodeName) + addNum);
    }

    public void SetRedPointNum(RedPointNode? node, int num)
    {
        if (node is { childs.Count: 0 } && num >= 0) Change(node, num);
    }

    /// <summary>Sums up the node's children anew, and then those of each node above it whose count changes.</summary>
    public void UpdateRedPointNumRecursively(RedPointNode? node)
    {
        if (node != null) Change(node, node.childs.Values.Sum(child => child.redPointNum));
    }

    /// <summary>Fills the list with the children's names. For an unknown name it is left alone.</summary>
    public void GetChildsOfNode(string? nodeName, ref List<string>? childs)
    {
        if (GetNodeByNodeName(nodeName) is not { } node) return;

        (childs ??= []).Clear();
        childs.AddRange(node.childs.Keys);
    }

    /// <summary>Parents come before their children.</summary>
    public void TraverseRedpointTree(Action<string> callback)
    {
        foreach (var node in treeRoot?.Subtree() ?? []) callback(node.nodeName);
    }

    /// <summary>Without a parent it makes the root, if there is none. A node that exists stays where it is.</summary>
    public void AddNodeToTree(string nodeName, string? parentName = null)
    {
        if (parentName == null)
            treeRoot ??= CreateNode(null, nodeName);
        else if (GetNodeByNodeName(parentName) is { } parent)
            CreateNode(parent, nodeName);
    }

    /// <summary>Removes all below it, too. The nodes above keep their counts until one of their leaves changes.</summary>
    public void RemoveNodeFromTree(string? nodeName)
    {
        if (GetNodeByNodeName(nodeName) is not { } node) return;

        if (node == treeRoot) treeRoot = null;
        node.parent?.childs.Remove(node.nodeName);
        node.parent = null;
        foreach (var gone in node.Subtree()) allNodes.Remove(gone.nodeName);
    }

    RedPointNode? CreateNode(RedPointNode? parent, string? nodeName)
    {
        if (string.IsNullOrEmpty(nodeName)) return null;
        if (allNodes.TryGetValue(nodeName, out var known)) return known;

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

/// <summary>One name of the tree, with the number that its red dot shows.</summary>
public sealed class RedPointNode(string name)
{
    public string nodeName => name;
    public int redPointNum { get; internal set; }
    public RedPointNode? parent { get; internal set; }
    public Dictionary<string, RedPointNode> childs { get; } = [];

    internal IEnumerable<RedPointNode> Subtree() => childs.Values.SelectMany(child => child.Subtree()).Prepend(this);
}

/// <summary>One path of the tree.</summary>
public sealed class RedPointDesc(string? Key, RedPointDesc? parent = null)
{
    /// <summary>The keys from the root down to this one. Null if any of them is empty.</summary>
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
