using System.Text;

namespace Skeln.Map;

/// <summary>A figure's clips, laid out ahead of time in a texture that its shaders read, and the states that play them.</summary>
public sealed class BakedAnimationData : DataAsset
{
    public string templateName = "", animationControllerAssetGuid = "", originalTemplateGuid = "";

    /// <summary>Bones that things hang from: at each frame of a clip one entry for each, in the order of their names.</summary>
    public Vector3[] cpuDrivenCustomBoneTranslations = [], cpuDrivenCustomBoneScalings = [];

    public Quaternion[] cpuDrivenCustomBoneRotations = [];
    public string[] cpuDrivenCustomBoneNames = [];

    /// <summary>Holds the bones' names and entries in place of the fields above, if there is one.</summary>
    public BakedCPUDrivenBoneTransformData? cpuDrivenBoneTransformData;

    public AnimationInfo[] animationInfo = [];

    /// <summary>The first is the one that it begins in.</summary>
    public AnimationStateInfo[] animationStateInfo = [];

    public AnimationParameterInfo[] parameterInfo = [];

    /// <summary>Two clips may be mixed.</summary>
    public bool useAnimationBlending;

    /// <summary>Each renderer gets materials of its own.</summary>
    public bool useSRPBatcher;

    public bool useRGBA32Texture = true;
    public AnimationBlendType blendType;

    /// <summary>Where a clip begins in the texture; -1 for one that isn't there.</summary>
    public int GetAnimationOffset(int animationIndex, RendererShaderType shaderType)
    {
        if ((uint)animationIndex >= animationInfo.Length) return -1;

        var clip = animationInfo[animationIndex];
        return shaderType == RendererShaderType.RigidShader ? clip.rigidAnimStartOffset : clip.skinAnimStartOffset;
    }

    /// <summary>Where its entries begin among those of the bones; -1 for a clip that isn't there.</summary>
    public int GetCPUDrivenAnimationOffset(int animationIndex) =>
        (uint)animationIndex < animationInfo.Length ? animationInfo[animationIndex].cpuDrivenAnimStartOffset : -1;

    public string[] GetCPUDrivenCustomBoneNames() => cpuDrivenBoneTransformData.Alive?.boneNames ?? cpuDrivenCustomBoneNames;
    public Vector3[] GetCPUDrivenCustomBoneTranslations() =>
        cpuDrivenBoneTransformData.Alive?.translations ?? cpuDrivenCustomBoneTranslations;
    public Quaternion[] GetCPUDrivenCustomBoneRotations() => cpuDrivenBoneTransformData.Alive?.rotations ?? cpuDrivenCustomBoneRotations;

    /// <summary>Empty for bones that keep their size.</summary>
    public Vector3[] GetCPUDrivenCustomBoneScalings() => cpuDrivenBoneTransformData.Alive?.scalings ?? cpuDrivenCustomBoneScalings;
}

public sealed class BakedCPUDrivenBoneTransformData : DataAsset
{
    public string[] boneNames = [];
    public Vector3[] translations = [], scalings = [];
    public Quaternion[] rotations = [];
}

/// <summary>A clip. The offsets say where it begins in the texture, for each kind of shader, and among the bones' entries.</summary>
public sealed record AnimationInfo(
    float lengthInSeconds, float framerate, float frameMultiplier, bool loop, int skinAnimStartOffset, int rigidAnimStartOffset,
    int cpuDrivenAnimStartOffset, string clipGuid, string clipName)
{
    public int totalFrames { get; } = (int)MathF.Floor(lengthInSeconds * framerate * frameMultiplier);
}

/// <param name="animationIndex">Its clip.</param>
/// <param name="transitions">The first that holds is taken.</param>
public sealed record AnimationStateInfo(
    string stateName, int animationIndex, AnimationTransitionInfo[] transitions, AnimationEventInfo[] events, AnimationSpeedInfo speedInfo);

/// <param name="exitTime">A share of the state that is left.</param>
/// <param name="transitionDuration">In seconds, or as a share of that state.</param>
public sealed record AnimationTransitionInfo(
    string fromStateName, string toStateName, AnimationTransitionConditionInfo[] conditions, bool hasExitTime, float exitTime,
    bool fixedDuration, float transitionDuration, float transitionOffset);

public sealed record AnimationTransitionConditionInfo(TransitionConditionMode mode, string parameter, float threshold);

/// <param name="speedParameter">A value that the speed is multiplied with, while that is active.</param>
public sealed record AnimationSpeedInfo(float speed = 1, string speedParameter = "", bool speedParameterActive = false);

/// <param name="time">Seconds from the clip's start.</param>
public sealed record AnimationEventInfo(string functionName, string stringParameter, float floatParameter, int intParameter, float time);

/// <summary>A value that transitions ask for. What plays a figure has copies of its own.</summary>
public sealed record AnimationParameterInfo(string name, AnimationParameterType type)
{
    public float defaultFloat { get; set; }
    public int defaultInt { get; set; }

    /// <summary>For a trigger, whether it is set.</summary>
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

/// <summary>How turns are mixed.</summary>
public enum AnimationBlendType { Fast, Slerp }

public enum RendererShaderType { SkinShader, RigidShader }

/// <summary>Marks a renderer of a baked figure, and which shaders draw it.</summary>
public sealed class RendererTag : Component
{
    public RendererShaderType shaderType;
}

/// <summary>Marks what is animated bone by bone.</summary>
public sealed class CPUAnimationTag : Component;
