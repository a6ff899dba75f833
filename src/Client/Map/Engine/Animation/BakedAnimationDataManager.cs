namespace Skeln.Map;

/// <summary>Knows which figures have been baked, and keeps their textures.</summary>
public static class BakedAnimationDataManager
{
    static readonly Dictionary<string, (Texture Texture, int RigidStart)> mBakedSkinAnimationTextures = new(100);
    static readonly HashSet<string> mBakedTemplateNames = [];
    static string mBakedTemplateDirectory = "";
    static bool mInited;

    /// <summary>Only the first call reads the list. Without that file there are no baked figures.</summary>
    public static void Init(string configPath)
    {
        if (mInited) return;

        mInited = true;
        if (MapModuleResourceMgr.ReadOnce(configPath) is not { } file) return;

        var s = MapStream.Read(file);
        int unused = 0, version = 0;
        bool isBaked = false, hasMore = false;
        string directory = "";
        string[] others = [], names = [];
        s.Value(ref unused);
        s.Value(ref version);
        s.Flag(ref isBaked);
        if (!isBaked) return;

        s.Texts(ref others);
        s.Text(ref directory);
        s.Texts(ref names);
        if (version >= 2) s.Flag(ref hasMore);
        DoInit(directory, names);
    }

    public static void DoInit(string directory, string[] names)
    {
        mBakedTemplateDirectory = directory;
        mBakedTemplateNames.UnionWith(names.Where(name => name != ""));
    }

    /// <summary>Null for a figure that hasn't been baked.</summary>
    public static string? GetBakedTemplatePath(string templateName) =>
        mBakedTemplateDirectory != "" && mBakedTemplateNames.Contains(templateName) ? $"{mBakedTemplateDirectory}/{templateName}_baked/{templateName}.template" : null;

    /// <summary>In a square: first what skins need, then what is rigid.</summary>
    /// <exception cref="ArgumentException">There is one under that path.</exception>
    public static void CreateTexture(string path, Color[] skinData, Color[] rigidData)
    {
        int side = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Ceiling(Math.Sqrt(skinData.Length + rigidData.Length)));
        var colors = new Color[side * side];
        skinData.CopyTo(colors, 0);
        rigidData.CopyTo(colors, skinData.Length);
        CreateTexture(path, new(colors, side, side), skinData.Length);
    }

    /// <inheritdoc cref="CreateTexture(string, Color[], Color[])"/>
    public static void CreateTexture(string path, TextureDataInfo data, int rigidDataOffset)
    {
        if (mBakedSkinAnimationTextures.ContainsKey(path)) throw new ArgumentException($"There is an animation texture for {path} already.", nameof(path));

        var texture = new NumberTexture(data.textureWidth, data.textureHeight, Array.ConvertAll(data.textureData, color => new Vector4(color.R, color.G, color.B, color.A)));
        mBakedSkinAnimationTextures.Add(path, (texture, rigidDataOffset));
    }

    public static Texture? GetTexture(string path, out int rigidAnimStartOffset)
    {
        (var texture, rigidAnimStartOffset) = mBakedSkinAnimationTextures.GetValueOrDefault(path);
        return texture;
    }

    /// <summary>The names stay known.</summary>
    public static void Uninit()
    {
        mInited = false;
        foreach (var (texture, _) in mBakedSkinAnimationTextures.Values) texture.Destroy();
        mBakedSkinAnimationTextures.Clear();
    }

    public sealed record TextureDataInfo(Color[] textureData, int textureWidth, int textureHeight);
}

/// <summary>A figure's bones, by the names of their objects, each with the place that its skin was made for.</summary>
public sealed class BoneManager
{
    readonly List<BoneEntry> mBones = [];
    Transform? mRootBone;

    public IReadOnlyList<BoneEntry> bones => mBones;
    public int boneCount => mBones.Count;

    /// <summary>The first of a name stays.</summary>
    public void AddBone(Transform bone, Matrix4x4 bindpose = default)
    {
        if (GetBone(bone.SceneObject.Name) == null) mBones.Add(new(bone) { bindpose = bindpose });
    }

    /// <param name="check">Refuses another place for a bone that has one.</param>
    /// <returns>False at the first that was refused; those after it stay as they were.</returns>
    public bool AddBindPose(Transform[] bones, Matrix4x4[] poses, bool check)
    {
        for (int i = 0; i < bones.Length; i++)
            if (!GetBone(bones[i].SceneObject.Name)!.SetBindPose(poses[i], check)) return false;

        return true;
    }

    public BoneEntry? GetBone(string name) => mBones.Find(bone => bone.transform.SceneObject.Name == name);
    public Transform? GetBoneTransform(string name) => GetBone(name)?.transform;
    public int GetBoneIndex(Transform bone) => mBones.FindIndex(known => known.transform.SceneObject.Name == bone.SceneObject.Name);
    public Matrix4x4 GetBindPose(int index) => mBones[index].bindpose;
    public Matrix4x4 GetBindPose(string name) => GetBone(name)?.bindpose ?? Matrix4x4.Identity;

    public void SetRootBone(Transform root) => mRootBone = root;
    public string GetRootBoneName() => GetRootBone().SceneObject.Name;

    /// <summary>The bone above all others; of several that have none above them, what they hang on.</summary>
    public Transform GetRootBone() => mRootBone = mRootBone.Alive ?? CalculateRootBone();

    Transform CalculateRootBone()
    {
        var tops = mBones.FindAll(bone => !mBones.Exists(other => other != bone && Utils.IsChild(other.transform.SceneObject, bone.transform.SceneObject)));
        var first = tops[0].transform;
        return tops.Count == 1 ? first : first.SceneObject.Parent!.Transform;
    }

    public sealed class BoneEntry(Transform transform)
    {
        public Transform transform { get; } = transform;

        /// <summary>All zeros until it is set.</summary>
        public Matrix4x4 bindpose { get; internal set; }

        public bool SetBindPose(Matrix4x4 pose, bool check)
        {
            if (check && bindpose != default && bindpose != pose) return false;

            bindpose = pose;
            return true;
        }
    }
}
