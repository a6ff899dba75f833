namespace GameEngine;

/// <summary>A row of the red-dot table: when and where the badge is shown, and which dot is its parent.</summary>
public sealed class DataRedPoint(uint id) : Data(id)
{
    readonly List<ConditionInfo> conditionGroups = [];
    int preId;
    string? uiName;
    string? path;
    Vector2 offset;

    public List<ConditionInfo> getConditionGroups() => conditionGroups;

    /// <summary>Id of the parent, which must come before its children in the table.</summary>
    public int getPreId() => preId;
    public void setPreId(int id) => preId = id;

    /// <summary>Name of the window that carries the badge, as passed to <see cref="RedPointManager.touch"/>.</summary>
    public string? getUIName() => uiName;
    public void setUIName(string? name) => uiName = name;

    /// <summary>Path of the object that the badge is attached to.</summary>
    public string? getPath() => path;
    public void setPath(string? path) => this.path = path;
    public Vector2 getOffset() => offset;
    public void setOffset(float x, float y) => offset = new(x, y);
}
