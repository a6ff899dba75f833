namespace GameEngine;

/// <summary>What one row of the red-dot table says: when the badge shows, where, and under which other dot.</summary>
public sealed class DataRedPoint(uint id) : Data(id)
{
    readonly List<ConditionInfo> mConditionGroups = [];
    int mPreId;
    string? mUIName, mPath;
    Vector2 mOffset;

    public List<ConditionInfo> getConditionGroups() => mConditionGroups;

    /// <summary>The parent's id. A parent must stand before its children in the table.</summary>
    public int getPreId() => mPreId;
    public void setPreId(int id) => mPreId = id;

    /// <summary>The class name of the window that carries the badge.</summary>
    public string? getUIName() => mUIName;
    public void setUIName(string? name) => mUIName = name;
    public string? getPath() => mPath;
    public void setPath(string? path) => mPath = path;
    public Vector2 getOffset() => mOffset;
    public void setOffset(float x, float y) => mOffset = new(x, y);
}
