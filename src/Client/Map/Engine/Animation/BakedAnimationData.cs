using System.Text;

namespace Skeln.Map;

/// <summary>A figure's clips, laid out ahead of time in a texture that its shaders read, and the states that play them.</summary>
public sealed class BakedAnimationData : DataAsset
{
    public string templateName = "";
    public string animationControllerAssetGuid = "";
    public string originalTemplateGuid = "";

    // The bones from which other things hang. Each frame of a clip has one entry for each bone, in the order of the names.
    public string[] cpuDrivenCustomBoneNames = [];
    public Vector3[] cpuDrivenCustomBoneTranslations = [];
    public Quaternion[] cpuDrivenCustomBoneRotations = [];
    public Vector3[] cpuDrivenCustomBoneScalings = [];

    /// <summary>If set, it holds those bones in place of the four fields above.</summary>
    public BakedCPUDrivenBoneTransformData? cpuDrivenBoneTransformData;

    public AnimationInfo[] animationInfo = [];

    /// <summary>The states, of which a figure begins in the first.</summary>
    public AnimationStateInfo[] animationStateInfo = [];

    public AnimationParameterInfo[] parameterInfo = [];

    /// <summary>One clip fades into the next.</summary>
    public bool useAnimationBlending;

    /// <summary>Each renderer gets materials of its own.</summary>
    public bool useSRPBatcher;

    public bool useRGBA32Texture = true;
    public AnimationBlendType blendType;

    /// <summary>Where a clip begins in the texture; -1 for an unknown clip.</summary>
    public int GetAnimationOffset(int animationIndex, RendererShaderType shaderType)
    {
        if ((uint)animationIndex >= animationInfo.Length) return -1;

        var clip = animationInfo[animationIndex];
        return shaderType == RendererShaderType.RigidShader ? clip.rigidAnimStartOffset : clip.skinAnimStartOffset;
    }

    /// <summary>Where a clip begins in the bones' arrays; -1 for an unknown clip.</summary>
    public int GetCPUDrivenAnimationOffset(int animationIndex) =>
        (uint)animationIndex < animationInfo.Length ? animationInfo[animationIndex].cpuDrivenAnimStartOffset : -1;

    public string[] GetCPUDrivenCustomBoneNames() => cpuDrivenBoneTransformData.Alive?.boneNames ?? cpuDrivenCustomBoneNames;

    public Vector3[] GetCPUDrivenCustomBoneTranslations() =>
        cpuDrivenBoneTransformData.Alive?.translations ?? cpuDrivenCustomBoneTranslations;

    public Quaternion[] GetCPUDrivenCustomBoneRotations() => cpuDrivenBoneTransformData.Alive?.rotations ?? cpuDrivenCustomBoneRotations;

    /// <summary>Empty for bones that keep their size.</summary>
    public Vector3[] GetCPUDrivenCustomBoneScalings() => cpuDrivenBoneTransformData.Alive?.scalings ?? cpuDrivenCustomBoneScalings;
}

/// <summary>The bones from which other things hang, in a file of their own.</summary>
public sealed class BakedCPUDrivenBoneTransformData : DataAsset
{
    public string[] boneNames = [];
    public Vector3[] translations = [], scalings = [];
    public Quaternion[] rotations = [];
}

/// <summary>A clip. The offsets say where it begins in the texture, for each kind of shader, and in the bones' arrays.</summary>
public sealed record AnimationInfo(
    float lengthInSeconds, float framerate, float frameMultiplier, bool loop, int skinAnimStartOffset, int rigidAnimStartOffset,
    int cpuDrivenAnimStartOffset, string clipGuid, string clipName)
{
    public int totalFrames { get; } = (int)MathF.Floor(lengthInSeconds * framerate * frameMultiplier);
}

/// <param name="animationIndex">The clip's place in <see cref="BakedAnimationData.animationInfo"/>.</param>
/// <param name="transitions">The first whose conditions hold is taken.</param>
public sealed record AnimationStateInfo(
    string stateName, int animationIndex, AnimationTransitionInfo[] transitions, AnimationEventInfo[] events, AnimationSpeedInfo speedInfo);

/// <param name="exitTime">The share of the old state that must have been played.</param>
/// <param name="transitionDuration">In seconds if it is fixed, else as a share of the old state.</param>
public sealed record AnimationTransitionInfo(
    string fromStateName, string toStateName, AnimationTransitionConditionInfo[] conditions, bool hasExitTime, float exitTime,
    bool fixedDuration, float transitionDuration, float transitionOffset);

public sealed record AnimationTransitionConditionInfo(TransitionConditionMode mode, string parameter, float threshold);

/// <param name="speedParameter">The parameter that multiplies the speed, if <paramref name="speedParameterActive"/>.</param>
public sealed record AnimationSpeedInfo(float speed = 1, string speedParameter = "", bool speedParameterActive = false);

/// <param name="time">Seconds from the clip's start.</param>
public sealed record AnimationEventInfo(string functionName, string stringParameter, float floatParameter, int intParameter, float time);

/// <summary>A parameter that transitions ask for. Each figure changes a copy of its own.</summary>
public sealed record AnimationParameterInfo(string name, AnimationParameterType type)
{
    public float defaultFloat { get; set; }
    public int defaultInt { get; set; }

    /// <summary>The value, or whether a trigger is set.</summary>
    public bool defaultBool { get; set; }

    public int nameHash { get; } = AnimationName.Hash(name);
}

/// <summary>States and parameters may be named by a number.</summary>
public static class AnimationName
{
    public static int Hash(string name) => Crypto.Crc.Crc32(Encoding.UTF8.GetBytes(name));
}

public enum AnimationParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 }

public enum TransitionConditionMode { If = 1, IfNot = 2, Greater = 3, Less = 4, Equals = 6, NotEqual = 7 }

/// <summary>How rotations are mixed.</summary>
public enum AnimationBlendType { Fast, Slerp }

public enum RendererShaderType { SkinShader, RigidShader }

/// <summary>Marks a renderer of a baked figure, and says which kind of shader draws it.</summary>
public sealed class RendererTag : Component
{
    public RendererShaderType shaderType;
}

/// <summary>Marks what is animated bone by bone.</summary>
public sealed class CPUAnimationTag : Component;
