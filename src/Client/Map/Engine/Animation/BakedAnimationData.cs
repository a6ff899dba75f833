using System.Text;

namespace Skeln.Map;

/// <summary>The clips of a figure, baked into a texture that its shaders read, and the states that play them.</summary>
public sealed class BakedAnimationData : DataAsset
{
    public string templateName = "";
    public string animationControllerAssetGuid = "";
    public string originalTemplateGuid = "";

    // Bones that other objects are attached to. For each frame of a clip there is one entry per bone, in the order of the names.
    public string[] cpuDrivenCustomBoneNames = [];
    public Vector3[] cpuDrivenCustomBoneTranslations = [];
    public Quaternion[] cpuDrivenCustomBoneRotations = [];
    public Vector3[] cpuDrivenCustomBoneScalings = [];

    /// <summary>If set, replaces the four bone fields above.</summary>
    public BakedCPUDrivenBoneTransformData? cpuDrivenBoneTransformData;

    public AnimationInfo[] animationInfo = [];

    /// <summary>The states. A figure starts in the first one.</summary>
    public AnimationStateInfo[] animationStateInfo = [];

    public AnimationParameterInfo[] parameterInfo = [];

    /// <summary>Whether clips fade into each other.</summary>
    public bool useAnimationBlending;

    /// <summary>Whether each renderer gets its own copies of the materials.</summary>
    public bool useSRPBatcher;

    public bool useRGBA32Texture = true;
    public AnimationBlendType blendType;

    /// <summary>Returns the start of a clip in the texture, or -1 for an unknown clip.</summary>
    public int GetAnimationOffset(int animationIndex, RendererShaderType shaderType)
    {
        if ((uint)animationIndex >= animationInfo.Length) return -1;

        var clip = animationInfo[animationIndex];
        return shaderType == RendererShaderType.RigidShader ? clip.rigidAnimStartOffset : clip.skinAnimStartOffset;
    }

    /// <summary>Returns the start of a clip in the bone arrays, or -1 for an unknown clip.</summary>
    public int GetCPUDrivenAnimationOffset(int animationIndex) =>
        (uint)animationIndex < animationInfo.Length ? animationInfo[animationIndex].cpuDrivenAnimStartOffset : -1;

    public string[] GetCPUDrivenCustomBoneNames() => cpuDrivenBoneTransformData.Alive?.boneNames ?? cpuDrivenCustomBoneNames;

    public Vector3[] GetCPUDrivenCustomBoneTranslations() =>
        cpuDrivenBoneTransformData.Alive?.translations ?? cpuDrivenCustomBoneTranslations;

    public Quaternion[] GetCPUDrivenCustomBoneRotations() => cpuDrivenBoneTransformData.Alive?.rotations ?? cpuDrivenCustomBoneRotations;

    /// <summary>Empty if the bones aren't scaled.</summary>
    public Vector3[] GetCPUDrivenCustomBoneScalings() => cpuDrivenBoneTransformData.Alive?.scalings ?? cpuDrivenCustomBoneScalings;
}

/// <summary>The bones that other objects are attached to, stored in a separate file.</summary>
public sealed class BakedCPUDrivenBoneTransformData : DataAsset
{
    public string[] boneNames = [];
    public Vector3[] translations = [], scalings = [];
    public Quaternion[] rotations = [];
}

/// <summary>A clip. The offsets are its start in the texture, for each type of shader, and in the bone arrays.</summary>
public sealed record AnimationInfo(
    float lengthInSeconds, float framerate, float frameMultiplier, bool loop, int skinAnimStartOffset, int rigidAnimStartOffset,
    int cpuDrivenAnimStartOffset, string clipGuid, string clipName)
{
    public int totalFrames { get; } = (int)MathF.Floor(lengthInSeconds * framerate * frameMultiplier);
}

/// <param name="animationIndex">Index of the clip in <see cref="BakedAnimationData.animationInfo"/>.</param>
public sealed record AnimationStateInfo(
    string stateName, int animationIndex, AnimationTransitionInfo[] transitions, AnimationEventInfo[] events, AnimationSpeedInfo speedInfo);

/// <param name="exitTime">The fraction of the old state that must have been played.</param>
/// <param name="transitionDuration">In seconds if the duration is fixed, otherwise a fraction of the old state.</param>
public sealed record AnimationTransitionInfo(
    string fromStateName, string toStateName, AnimationTransitionConditionInfo[] conditions, bool hasExitTime, float exitTime,
    bool fixedDuration, float transitionDuration, float transitionOffset);

public sealed record AnimationTransitionConditionInfo(TransitionConditionMode mode, string parameter, float threshold);

/// <param name="speedParameter">The parameter that multiplies the speed, if <paramref name="speedParameterActive"/>.</param>
public sealed record AnimationSpeedInfo(float speed = 1, string speedParameter = "", bool speedParameterActive = false);

/// <param name="time">Seconds from the clip's start.</param>
public sealed record AnimationEventInfo(string functionName, string stringParameter, float floatParameter, int intParameter, float time);

/// <summary>A parameter that transitions and the speeds of states can depend on. Each figure has its own copy.</summary>
public sealed record AnimationParameterInfo(string name, AnimationParameterType type)
{
    public float defaultFloat { get; set; }
    public int defaultInt { get; set; }

    /// <summary>The value of a Bool, or whether a Trigger is set.</summary>
    public bool defaultBool { get; set; }

    public int nameHash { get; } = AnimationName.Hash(name);
}

/// <summary>Hashes names, so that states and parameters can also be identified by a number.</summary>
public static class AnimationName
{
    public static int Hash(string name) => Crypto.Crc.Crc32(Encoding.UTF8.GetBytes(name));
}

public enum AnimationParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 }

public enum TransitionConditionMode { If = 1, IfNot = 2, Greater = 3, Less = 4, Equals = 6, NotEqual = 7 }

/// <summary>How rotations are blended.</summary>
public enum AnimationBlendType { Fast, Slerp }

public enum RendererShaderType { SkinShader, RigidShader }

/// <summary>Marks a renderer of a baked figure and specifies the type of its shader.</summary>
public sealed class RendererTag : Component
{
    public RendererShaderType shaderType;
}

/// <summary>Meant to mark an object that is animated bone by bone. Nothing uses it.</summary>
public sealed class CPUAnimationTag : Component;
