namespace Skeln.Map;

/// <summary>The data that a tool collects to bake a figure.</summary>
public static class SkeletonAnimationBaker
{
    /// <summary>The bone transforms of one clip. Each list has one entry per frame.</summary>
    public sealed class AnimationFrames(int totalFrame)
    {
        public List<Matrix4x4[]> boneTransforms { get; } = new(totalFrame);
        public List<Matrix4x4[]> customBoneTransforms { get; } = new(totalFrame);
        public List<Vector3[]> cpuDrivenCustomBoneTranslations { get; } = [];
        public List<Quaternion[]> cpuDrivenCustomBoneRotations { get; } = [];
        public List<Vector3[]> cpuDrivenCustomBoneScalings { get; } = [];
        public string[] cpuDrivenCustomBoneNames { get; private set; } = [];

        public void AddBoneFrameTransforms(Matrix4x4[] transformsAtFrame) => boneTransforms.Add(transformsAtFrame);
        public void AddCustomBoneFrameTransforms(Matrix4x4[] transformsAtFrame) => customBoneTransforms.Add(transformsAtFrame);
        public void SetCPUDrivenCustomBoneNames(string[] names) => cpuDrivenCustomBoneNames = names;

        public void AddCPUDriveCustomBoneFrameTransforms(Vector3[] translations, Quaternion[] rotations, Vector3[] scalings)
        {
            cpuDrivenCustomBoneTranslations.Add(translations);
            cpuDrivenCustomBoneRotations.Add(rotations);
            cpuDrivenCustomBoneScalings.Add(scalings);
        }
    }

    public sealed record AnimationData(
        AnimationFrames frames, string stateName, float lengthInSeconds, float framerate, float frameMultiplier, bool loop, Clip? clip);

    public sealed record StateInfo(
        string name, Clip? clip, float speed, string speedParameter, bool speedParameterActive, AnimationTransitionInfo[] transitions,
        AnimationEventInfo[] events);

    public sealed record ParameterInfo(
        string name = "", AnimationParameterType type = AnimationParameterType.Float, float defaultFloat = 0, int defaultInt = 0,
        bool defaultBool = false)
    {
        public int nameHash { get; } = AnimationName.Hash(name);
    }

    /// <summary>The levels of detail of a figure, for each part that has any.</summary>
    public sealed record LODGroupManager(LODGroupInfo[] lodGroups);

    public sealed record LODGroupInfo(string sceneObjectName, LODInfo[] lods);

    /// <param name="renderers">The names of the renderers; null for a missing one.</param>
    /// <param name="transitionHeight">The fraction of the screen height below which the next level is shown.</param>
    public sealed record LODInfo(string?[] renderers, float transitionHeight);
}
