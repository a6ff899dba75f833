namespace Skeln.Map;

/// <summary>The tags by which objects are hidden together.</summary>
partial class ComplexGridObjectLayerData
{
    readonly List<ObjectTagSetting> tags;

    public IReadOnlyList<ObjectTagSetting> objectTags => tags;

    /// <returns>False for an empty tag, and for a known one.</returns>
    public bool AddObjectTag(string tag, bool visible)
    {
        if (tag == "" || FindObjectTag(tag) != null) return false;

        tags.Add(new(tag) { visible = visible });
        return true;
    }

    public bool RemoveObjectTag(string tag) => FindObjectTag(tag) is { } known && tags.Remove(known);
    public ObjectTagSetting? FindObjectTag(string name) => name == "" ? null : tags.Find(tag => tag.name == name);
    public List<string> GetObjectTagNames() => tags.ConvertAll(tag => tag.name);

    /// <summary>True for an unknown tag, too.</summary>
    public bool IsTagVisible(string tag) => FindObjectTag(tag)?.visible ?? true;

    public void SetObjectsOfTagVisible(string tag, bool visible)
    {
        if (FindObjectTag(tag) is not { } known || known.visible == visible) return;

        known.visible = visible;
        foreach (var marked in allLODObjects.Values)
            if (marked.objectTag == tag && marked.activeGridCount > 0) SetObjectActive(marked, visible);
    }
}
