namespace Platform;

/// <summary>Finds layers and sorting layers by name. Returns -1 for unknown names.</summary>
public static class Layers
{
    static readonly Dictionary<string, int> numbers = new()
    {
        ["Default"] = 0,
        ["UI"] = 5,
        ["ground"] = 8,
        ["formation tiles"] = 9,
        ["UIModel"] = 10,
        ["Entity"] = 11,
        ["home"] = 12,
        ["SceneUI"] = 13,
        ["SceneEffect"] = 14,
        ["RenderToTexture"] = 15,
        ["subgrade"] = 16,
        ["hero picking"] = 17,
        ["InnerSprite"] = 18,
        ["formation cells"] = 19,
        ["walkable area"] = 20,
        ["camera_collider"] = 21,
        ["cloud mask"] = 22,
        ["battle area"] = 25,
    };

    static readonly string[] sorting =
        ["Default", "SceneEffect", "SceneUI", "MainUI", "LeftoverPopup", "PopupLayer", "PopupPanel", "PopupDialog"];

    internal static IEnumerable<string> Names => numbers.Keys;
    internal static IEnumerable<string> SortingNames => sorting;

    public static int Number(string name) => numbers.GetValueOrDefault(name, -1);

    /// <summary>Ignores unknown names.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
            if (numbers.TryGetValue(name, out int number)) mask |= 1 << number;

        return mask;
    }

    /// <summary>The id of a sorting layer. Higher ones are drawn later.</summary>
    public static int SortingIndex(string name) => Array.IndexOf(sorting, name);
}
