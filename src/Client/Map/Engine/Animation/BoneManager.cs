namespace Skeln.Map;

/// <summary>The bones of a figure, identified by the names of their objects, each with its bind pose.</summary>
public sealed class BoneManager
{
    readonly List<BoneEntry> boneEntries = [];
    Transform? rootBone;

    public IReadOnlyList<BoneEntry> bones => boneEntries;
    public int boneCount => boneEntries.Count;

    /// <summary>Does nothing if there is already a bone of this name.</summary>
    public void AddBone(Transform bone, Matrix4x4 bindpose = default)
    {
        if (GetBone(bone.SceneObject.Name) == null) boneEntries.Add(new(bone) { bindpose = bindpose });
    }

    /// <param name="check">Whether to refuse a different pose if one is already set.</param>
    /// <returns>False if a pose was refused. The remaining bones are then left unchanged.</returns>
    public bool AddBindPose(Transform[] bones, Matrix4x4[] poses, bool check)
    {
        for (int i = 0; i < bones.Length; i++)
            if (!GetBone(bones[i].SceneObject.Name)!.SetBindPose(poses[i], check)) return false;

        return true;
    }

    public BoneEntry? GetBone(string name) => boneEntries.Find(bone => bone.transform.SceneObject.Name == name);
    public Transform? GetBoneTransform(string name) => GetBone(name)?.transform;
    public int GetBoneIndex(Transform bone) => boneEntries.FindIndex(entry => entry.transform.SceneObject.Name == bone.SceneObject.Name);
    public Matrix4x4 GetBindPose(int index) => boneEntries[index].bindpose;
    public Matrix4x4 GetBindPose(string name) => GetBone(name)?.bindpose ?? Matrix4x4.Identity;

    public void SetRootBone(Transform root) => rootBone = root;
    public string GetRootBoneName() => GetRootBone().SceneObject.Name;

    /// <summary>
    /// Returns the bone from <see cref="SetRootBone"/>. If none was set, the first call determines it: the topmost bone or, if there are
    /// several, the parent of the first.
    /// </summary>
    public Transform GetRootBone() => rootBone = rootBone.Alive ?? CalculateRootBone();

    Transform CalculateRootBone()
    {
        var tops = boneEntries.FindAll(IsTop);
        var first = tops[0].transform;
        return tops.Count == 1 ? first : first.SceneObject.Parent!.Transform;
    }

    bool IsTop(BoneEntry bone) => !boneEntries.Exists(other =>
        other != bone && Utils.IsChild(other.transform.SceneObject, bone.transform.SceneObject));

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
