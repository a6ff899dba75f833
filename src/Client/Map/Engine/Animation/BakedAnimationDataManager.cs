namespace Skeln.Map;

/// <summary>Keeps track of which figures are baked, and holds their animation textures. The game has no baked figures.</summary>
public static class BakedAnimationDataManager
{
    static readonly Dictionary<string, (Texture Texture, int RigidStart)> bakedSkinAnimationTextures = new(100);
    static readonly HashSet<string> bakedTemplateNames = [];
    static string bakedTemplateDirectory = "";
    static bool inited;

    /// <summary>Reads the list of baked figures, only once until <see cref="Uninit"/>. If the file is missing, adds none.</summary>
    public static void Init(string configPath)
    {
        if (inited || configPath == "") return;

        inited = true;
        if (MapModuleResourceMgr.ReadOnce(configPath) is not { } file) return;

        var s = MapStream.Read(file);
        Version unusedVersion = default;
        bool isBaked = false;
        s.Value(ref unusedVersion);
        s.Flag(ref isBaked);
        if (!isBaked) return;

        string[] unusedTexts = [];
        string directory = "";
        string[] names = [];
        s.Texts(ref unusedTexts);
        s.Text(ref directory);
        s.Texts(ref names);
        DoInit(directory, names);
    }

    public static void DoInit(string directory, string[] names)
    {
        bakedTemplateDirectory = directory;
        bakedTemplateNames.UnionWith(names.Where(name => name != ""));
    }

    /// <summary>Returns null if the figure isn't baked.</summary>
    public static string? GetBakedTemplatePath(string templateName) =>
        bakedTemplateDirectory != "" && bakedTemplateNames.Contains(templateName)
            ? $"{bakedTemplateDirectory}/{templateName}_baked/{templateName}.template"
            : null;

    /// <summary>Combines both in one square texture, with the skin data first.</summary>
    /// <exception cref="ArgumentException">There is already a texture for this path.</exception>
    public static void CreateTexture(string path, Color[] skinData, Color[] rigidData)
    {
        double smallestSide = Math.Ceiling(Math.Sqrt(skinData.Length + rigidData.Length));
        int side = (int)BitOperations.RoundUpToPowerOf2((uint)smallestSide);

        var colors = new Color[side * side];
        skinData.CopyTo(colors, 0);
        rigidData.CopyTo(colors, skinData.Length);
        CreateTexture(path, new(colors, side, side), skinData.Length);
    }

    /// <param name="data">The skin data, followed by the rigid data.</param>
    /// <exception cref="ArgumentException">There is already a texture for this path.</exception>
    public static void CreateTexture(string path, TextureDataInfo data, int rigidDataOffset)
    {
        if (bakedSkinAnimationTextures.ContainsKey(path))
            throw new ArgumentException($"There is already an animation texture for {path}.", nameof(path));

        var texture = new NumberTexture(data.textureWidth, data.textureHeight,
            Array.ConvertAll(data.textureData, color => new Vector4(color.R, color.G, color.B, color.A)));
        bakedSkinAnimationTextures.Add(path, (texture, rigidDataOffset));
    }

    public static Texture? GetTexture(string path, out int rigidAnimStartOffset)
    {
        (var texture, rigidAnimStartOffset) = bakedSkinAnimationTextures.GetValueOrDefault(path);
        return texture;
    }

    /// <summary>Destroys the textures. The names of the baked figures are kept.</summary>
    public static void Uninit()
    {
        inited = false;
        foreach (var (texture, _) in bakedSkinAnimationTextures.Values) texture.Destroy();
        bakedSkinAnimationTextures.Clear();
    }

    public sealed record TextureDataInfo(Color[] textureData, int textureWidth, int textureHeight);
}
