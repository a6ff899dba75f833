namespace Skeln.Map;

/// <summary>The tags that are used to hide several objects together.</summary>
partial class ComplexGridObjectLayerData
{
    readonly List<ObjectTagSetting> tags;

    public IReadOnlyList<ObjectTagSetting> objectTags => tags;

    /// <returns>False if the tag is empty or already exists.</returns>
    public bool AddObjectTag(string tag, bool visible)
    {
        if (tag == "" || FindObjectTag(tag) != null) return false;

        tags.Add(new(tag) { visible = visible });
        return true;
    }

    public bool RemoveObjectTag(string tag) => FindObjectTag(tag) is { } existing && tags.Remove(existing);
    public ObjectTagSetting? FindObjectTag(string name) => name == "" ? null : tags.Find(tag => tag.name == name);
    public List<string> GetObjectTagNames() => tags.ConvertAll(tag => tag.name);

    /// <summary>Also returns true for an unknown tag.</summary>
    public bool IsTagVisible(string tag) => FindObjectTag(tag)?.visible ?? true;

    public void SetObjectsOfTagVisible(string tag, bool visible)
    {
        if (FindObjectTag(tag) is not { } existing || existing.visible == visible) return;

        existing.visible = visible;
        foreach (var marked in allLODObjects.Values)
            if (marked.objectTag == tag && marked.activeGridCount > 0) SetObjectActive(marked, visible);
    }
}
