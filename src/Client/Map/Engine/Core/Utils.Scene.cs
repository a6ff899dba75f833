using System.Globalization;
using System.Text.RegularExpressions;

namespace Skeln.Map;

/// <summary>Helpers for scene objects, templates and their names, pictures, and lists.</summary>
public static partial class Utils
{
    static readonly ShaderKey riverMask = "_RiverMask";

    public static void DestroyObject(EngineObject? obj) => obj.Alive?.Destroy();

    public static void SetLayerRecursively(SceneObject? sceneObject, int layerNumber)
    {
        if (sceneObject == null) return;

        sceneObject.Layer = layerNumber;
        foreach (var child in sceneObject.Children) SetLayerRecursively(child, layerNumber);
    }

    public static Transform GetRootTransform(Transform t) => t.SceneObject.Parent is { } parent ? GetRootTransform(parent.Transform) : t;

    /// <summary>The object itself or the first below it of that name, depth first. Null for the empty name.</summary>
    public static SceneObject? FindSceneObject(SceneObject obj, string name)
    {
        if (name == "") return null;
        if (obj.Name == name) return obj;

        foreach (var child in obj.Children)
            if (FindSceneObject(child, name).Alive is { } found) return found;

        return null;
    }

    /// <summary>Whether the child is the root or lies anywhere below it.</summary>
    public static bool IsChild(SceneObject root, SceneObject? child) => child != null && (child == root || IsChild(root, child.Parent));

    /// <summary>Whether one of the nodes, or anything below them, has that object's name.</summary>
    public static bool IsDescendant(Transform t, List<Transform> nodes) =>
        nodes.Exists(node => FindSceneObject(node.SceneObject, t.SceneObject.Name) != null);

    /// <summary>The names from the root down.</summary>
    public static string GetHierarchyPath(Transform t) =>
        t.SceneObject.Parent is { } parent ? $"{GetHierarchyPath(parent.Transform)}/{t.SceneObject.Name}" : t.SceneObject.Name;

    /// <summary>Whether both have the same names in the same order, all the way down.</summary>
    public static bool SameHierarchy(SceneObject a, SceneObject b) =>
        a.Name == b.Name && a.Children.Count == b.Children.Count
            && a.Children.Zip(b.Children).All(pair => SameHierarchy(pair.First, pair.Second));

    public static bool IsTransformIdentity(SceneObject sceneObject)
    {
        var place = sceneObject.Transform;
        return Same(place.Position, default) && Same(place.WorldScale, Vector3.One) && place.Rotation.IsIdentity;
    }

    /// <summary>The level that a template's file name ends with, as in "oak_lod2"; -1 without one.</summary>
    public static int GetTemplateNameLOD(string templatePath)
    {
        int lod = templatePath.IndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (lod < 0) return -1;

        var level = WholeLevel().Match(GetPathName(templatePath[lod..], includeExtension: false));
        if (!level.Success) return -1;

        return int.TryParse(level.Groups[1].Value, out int number) ? number : 0;
    }

    /// <summary>The path of the finest level. Null for an id that is no model template's.</summary>
    public static string? GetModelTemplatePath(int modelTemplateID) =>
        (Map.currentMap?.FindObject(modelTemplateID) as ModelTemplate)?.GetLODTemplatePath(0);

    /// <summary>The path from "Assets/" on; "" when it isn't there.</summary>
    public static string? ConvertToHostAssetsPath(string? path)
    {
        if (string.IsNullOrEmpty(path)) return path;

        int start = path.IndexOf("Assets/", StringComparison.Ordinal);
        return start < 0 ? "" : path[start..];
    }

    /// <param name="propType">A <see cref="PropertyType"/>.</param>
    public static string ConvertToServerTypeName(int propType) => (PropertyType)propType switch
    {
        PropertyType.kPropertyFloat => "FLT",
        PropertyType.kPropertyInt or PropertyType.kPropertyBool => "INT",
        PropertyType.kPropertyString => "STR",
        PropertyType.kPropertyVector2 or PropertyType.kPropertyVector3 or PropertyType.kPropertyVector4 or PropertyType.kPropertyColor =>
            "MAP",
        PropertyType.kPropertyIntArray => "ARR_INT",
        _ => "",
    };

    /// <summary>Gives one river the look of another. The target keeps only its mask, which holds its course.</summary>
    public static void CopyRiverMaterial(Material? src, Material? target)
    {
        if (src == null || target == null || src == target) return;

        var course = target.Values.GetTexture(riverMask);
        target.Values.Clear();
        target.Values.CopyFrom(src.Values);
        target.Values.Set(riverMask, course);
    }

    /// <summary>A copy of another size, smoothed between the pixels.</summary>
    public static Texture ResizeTexture(Texture texture2D, int targetX, int targetY)
    {
        int width = texture2D.Width, height = texture2D.Height;
        byte[] source = new byte[4 * width * height];
        byte[] target = new byte[4 * targetX * targetY];
        texture2D.GetPixels(source);
        for (int y = 0; y < targetY; y++)
        {
            for (int x = 0; x < targetX; x++)
            {
                float sourceX = (x + .5f) * width / targetX - .5f;
                float sourceY = (y + .5f) * height / targetY - .5f;
                Sample(sourceX, sourceY, target.AsSpan(4 * (x + y * targetX), 4));
            }
        }

        var resized = new Texture(targetX, targetY);
        resized.SetPixels(target);
        return resized;

        void Sample(float x, float y, Span<byte> pixel)
        {
            x = Math.Clamp(x, 0, width - 1);
            y = Math.Clamp(y, 0, height - 1);
            int left = (int)x;
            int low = (int)y;
            int right = Math.Min(left + 1, width - 1);
            int high = Math.Min(low + 1, height - 1);
            for (int part = 0; part < 4; part++)
            {
                float below = float.Lerp(At(left, low, part), At(right, low, part), x - left);
                float above = float.Lerp(At(left, high, part), At(right, high, part), x - left);
                pixel[part] = (byte)MathF.Round(float.Lerp(below, above, y - low));
            }
        }

        float At(int column, int row, int part) => source[4 * (column + row * width) + part];
    }

    /// <summary>Reads six hexadecimal digits; a pair that is no number counts as 0.</summary>
    public static Color ConvertToColor32(string text)
    {
        return new(Part(0), Part(2), Part(4));

        float Part(int start) =>
            byte.TryParse(text.AsSpan(start, 2), NumberStyles.AllowHexSpecifier, null, out byte part)
                ? part / 255f
                : 0;
    }

    public static string FormatColorRGBStr(Color color)
    {
        return Part(color.R) + Part(color.G) + Part(color.B);

        static string Part(float part) => ((byte)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("x2");
    }

    public static void Shuffle<T>(IList<T> values)
    {
        for (int i = 0; i < values.Count; i++)
        {
            int other = Dice.Between(i, values.Count);
            (values[i], values[other]) = (values[other], values[i]);
        }
    }

    /// <summary>All items of the first list that the second lacks.</summary>
    public static List<T> Substract<T>(List<T> a, List<T> b) => a.FindAll(item => !b.Contains(item));

    /// <summary>Writes the values as "[1,2,3]".</summary>
    public static string IntArrayToStringList(int[]? values) => $"[{string.Join(',', values ?? [])}]";

    public static bool ParseFloat(string? text, out float val) => float.TryParse(text, out val);
    public static bool ParseInt(string? text, out int val) => int.TryParse(text, out val);

    /// <summary>Lists the cells row by row. Numbers that are too large lose their upper bits.</summary>
    public static short[] ConvertToShortGrids(int[,] grids) => [.. grids.Cast<int>().Select(cell => unchecked((short)cell))];

    /// <inheritdoc cref="ConvertToShortGrids"/>
    public static byte[] ConvertToByteGrids(int[,] grids) => [.. grids.Cast<int>().Select(cell => unchecked((byte)cell))];

    [GeneratedRegex(@"^_lod(\d+)$", RegexOptions.IgnoreCase)]
    private static partial Regex WholeLevel();
}
