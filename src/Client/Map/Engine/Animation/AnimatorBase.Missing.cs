using System.Runtime.CompilerServices;

namespace Skeln.Map;

/// <summary>
/// Features that no figure in this game supports, such as root motion, inverse kinematics and recording. They only log an error.
/// </summary>
partial class AnimatorBase
{
    // Root motion and body.
    public bool applyRootMotion { get => Missing(false); set => Missing(value); }
    public bool hasRootMotion => Missing(false);
    public bool isHuman => Missing(false);
    public bool isOptimizable => Missing(false);
    public bool hasTransformHierarchy => Missing(false);
    public bool stabilizeFeet { get => Missing(false); set => Missing(value); }
    public bool layersAffectMassCenter { get => Missing(false); set => Missing(value); }
    public float feetPivotActive { get => Missing(0f); set => Missing(value); }
    public float gravityWeight => Missing(0f);
    public float humanScale => Missing(1f);
    public float pivotWeight => Missing(1f);
    public float leftFeetBottomHeight => Missing(0f);
    public float rightFeetBottomHeight => Missing(0f);
    public Vector3 bodyPosition { get => Missing(Vector3.Zero); set => Missing(value); }
    public Vector3 rootPosition { get => Missing(Vector3.Zero); set => Missing(value); }
    public Vector3 deltaPosition => Missing(Vector3.Zero);
    public Vector3 pivotPosition => Missing(Vector3.Zero);
    public Vector3 velocity => Missing(Vector3.Zero);
    public Vector3 angularVelocity => Missing(Vector3.Zero);
    public Quaternion bodyRotation { get => Missing(Quaternion.Identity); set => Missing(value); }
    public Quaternion rootRotation { get => Missing(Quaternion.Identity); set => Missing(value); }
    public Quaternion deltaRotation => Missing(Quaternion.Identity);
    public void ApplyBuiltinRootMotion() => Missing(0);

    // Target matching.
    public bool isMatchingTarget => Missing(false);
    public Vector3 targetPosition => Missing(Vector3.Zero);
    public Quaternion targetRotation => Missing(Quaternion.Identity);
    public void SetTarget(int bodyPart, float targetNormalizedTime) => Missing(0);
    public void MatchTarget(
        Vector3 position, Quaternion rotation, int bodyPart, float startNormalizedTime, float targetNormalizedTime = 1) => Missing(0);
    public void InterruptMatchTarget(bool completeMatch = true) => Missing(0);

    // Inverse kinematics. Limbs are identified by number.
    public Transform? GetBoneTransform(int humanBoneId) => Missing<Transform?>(null);
    public void SetBoneLocalRotation(int humanBoneId, Quaternion rotation) => Missing(0);
    public Vector3 GetIKPosition(int goal) => Missing(Vector3.Zero);
    public float GetIKPositionWeight(int goal) => Missing(0f);
    public Quaternion GetIKRotation(int goal) => Missing(Quaternion.Identity);
    public float GetIKRotationWeight(int goal) => Missing(0f);
    public Vector3 GetIKHintPosition(int hint) => Missing(Vector3.Zero);
    public float GetIKHintPositionWeight(int hint) => Missing(0f);
    public void SetIKPosition(int goal, Vector3 position) => Missing(0);
    public void SetIKPositionWeight(int goal, float weight) => Missing(0);
    public void SetIKRotation(int goal, Quaternion rotation) => Missing(0);
    public void SetIKRotationWeight(int goal, float weight) => Missing(0);
    public void SetIKHintPosition(int hint, Vector3 position) => Missing(0);
    public void SetIKHintPositionWeight(int hint, float weight) => Missing(0);
    public void SetLookAtPosition(Vector3 position) => Missing(0);
    public void SetLookAtWeight(float weight, float body = 0, float head = 1, float eyes = 0, float clamp = .5f) => Missing(0);

    // Recording.
    public float playbackTime { get => Missing(0f); set => Missing(value); }
    public float recorderStartTime { get => Missing(0f); set => Missing(value); }
    public float recorderStopTime { get => Missing(0f); set => Missing(value); }
    public void StartPlayback() => Missing(0);
    public void StopPlayback() => Missing(0);
    public void StartRecording(int frameCount) => Missing(0);
    public void StopRecording() => Missing(0);

    // Layer weights.
    public float GetLayerWeight(int layerIndex) => Missing(0f);
    public void SetLayerWeight(int layerIndex, float weight) => Missing(0);

    // Everything else.
    public bool fireEvents { get => Missing(true); set => Missing(value); }
    public bool logWarnings { get => Missing(false); set => Missing(value); }
    public bool IsParameterControlledByCurve(string name) => Missing(false);
    public bool IsParameterControlledByCurve(int id) => Missing(false);
    public void WriteDefaultValues() => Missing(0);

    static T Missing<T>(T neutral, [CallerMemberName] string name = "")
    {
        Log.Error($"{name}: not implemented");
        return neutral;
    }
}
