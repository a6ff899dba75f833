namespace Skeln.Map;

/// <summary>Forwards every call to <see cref="animator"/>, so that callers don't have to access it.</summary>
partial class AnimatorWrapper
{
    AnimatorBase Own => animator ?? throw new InvalidOperationException($"{SceneObject} hasn't been activated yet.");

    // Settings.
    public float speed { get => Own.speed; set => Own.speed = value; }
    public bool enableAnimationBlending => Own.enableAnimationBlending;
    public bool isInitialized => Own.isInitialized;
    public InterruptionType interruptionType { get => Own.interruptionType; set => Own.interruptionType = value; }
    public AnimatorUpdateMode updateMode { get => Own.updateMode; set => Own.updateMode = value; }
    public AnimatorController? runtimeAnimatorController
    {
        get => Own.runtimeAnimatorController;
        set => Own.runtimeAnimatorController = value;
    }

    public bool fireEvents { get => Own.fireEvents; set => Own.fireEvents = value; }
    public bool logWarnings { get => Own.logWarnings; set => Own.logWarnings = value; }

    public bool keepAnimatorControllerStateOnDisable
    {
        get => Own.keepAnimatorControllerStateOnDisable;
        set => Own.keepAnimatorControllerStateOnDisable = value;
    }

    // Playing.
    public void Play(string stateName, int layer = -1, float normalizedTime = 0) => Own.Play(stateName, layer, normalizedTime);
    public void Play(int stateHashName, int layer = -1, float normalizedTime = 0) => Own.Play(stateHashName, layer, normalizedTime);
    public void PlayInFixedTime(string stateName, int layer = -1, float fixedTime = 0) => Own.PlayInFixedTime(stateName, layer, fixedTime);

    public void PlayInFixedTime(int stateHashName, int layer = -1, float fixedTime = 0) =>
        Own.PlayInFixedTime(stateHashName, layer, fixedTime);

    public void CrossFade(string stateName, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0) =>
        Own.CrossFade(stateName, normalizedTransitionDuration, layer, normalizedTimeOffset);

    public void CrossFade(int stateHashName, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0) =>
        Own.CrossFade(stateHashName, normalizedTransitionDuration, layer, normalizedTimeOffset);

    public void CrossFadeInFixedTime(string stateName, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0) =>
        Own.CrossFadeInFixedTime(stateName, fixedTransitionDuration, layer, fixedTimeOffset);

    public void CrossFadeInFixedTime(int stateHashName, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0) =>
        Own.CrossFadeInFixedTime(stateHashName, fixedTransitionDuration, layer, fixedTimeOffset);

    public void UpdateAnimator(float deltaTime) => Own.UpdateAnimator(deltaTime);
    public void Rebind() => Own.Rebind();
    public void WriteDefaultValues() => Own.WriteDefaultValues();

    // Parameters.
    public int parameterCount => Own.parameterCount;
    public AnimationParameterInfo[] parameters => Own.parameters;
    public AnimationParameterInfo? GetParameter(int index) => Own.GetParameter(index);
    public bool IsParameterControlledByCurve(string name) => Own.IsParameterControlledByCurve(name);
    public bool IsParameterControlledByCurve(int id) => Own.IsParameterControlledByCurve(id);
    public bool GetBool(string name) => Own.GetBool(name);
    public bool GetBool(int id) => Own.GetBool(id);
    public int GetInteger(string name) => Own.GetInteger(name);
    public int GetInteger(int id) => Own.GetInteger(id);
    public float GetFloat(string name) => Own.GetFloat(name);
    public float GetFloat(int id) => Own.GetFloat(id);
    public void SetBool(string name, bool value) => Own.SetBool(name, value);
    public void SetBool(int id, bool value) => Own.SetBool(id, value);
    public void SetInteger(string name, int value) => Own.SetInteger(name, value);
    public void SetInteger(int id, int value) => Own.SetInteger(id, value);
    public void SetFloat(string name, float value) => Own.SetFloat(name, value);
    public void SetFloat(int id, float value) => Own.SetFloat(id, value);
    public void SetFloat(string name, float value, float dampTime, float deltaTime) => Own.SetFloat(name, value, dampTime, deltaTime);
    public void SetFloat(int id, float value, float dampTime, float deltaTime) => Own.SetFloat(id, value, dampTime, deltaTime);
    public void SetTrigger(string name) => Own.SetTrigger(name);
    public void SetTrigger(int id) => Own.SetTrigger(id);
    public void ResetTrigger(string name) => Own.ResetTrigger(name);
    public void ResetTrigger(int id) => Own.ResetTrigger(id);

    // States and clips.
    public bool HasState(int layerIndex, int stateID) => Own.HasState(layerIndex, stateID);
    public bool IsInTransition(int layerIndex) => Own.IsInTransition(layerIndex);
    public bool IsPlayingAnimation(string animStateName) => Own.IsPlayingAnimation(animStateName);
    public string[] GetAnimationNames() => Own.GetAnimationNames();
    public float GetCurrentNormalizedTime() => Own.GetCurrentNormalizedTime();
    public string GetCurrentStateName() => Own.GetCurrentStateName();
    public string GetNextStateName() => Own.GetNextStateName();
    public AnimatorState GetCurrentAnimatorStateInfo(int layerIndex) => Own.GetCurrentAnimatorStateInfo(layerIndex);
    public AnimatorState GetNextAnimatorStateInfo(int layerIndex) => Own.GetNextAnimatorStateInfo(layerIndex);
    public AnimatorTransition GetAnimatorTransitionInfo(int layerIndex) => Own.GetAnimatorTransitionInfo(layerIndex);
    public AnimatorClipInfo[] GetCurrentAnimatorClipInfo(int layerIndex) => Own.GetCurrentAnimatorClipInfo(layerIndex);
    public AnimatorClipInfo[] GetNextAnimatorClipInfo(int layerIndex) => Own.GetNextAnimatorClipInfo(layerIndex);

    public void GetCurrentAnimatorClipInfo(int layerIndex, List<AnimatorClipInfo> clips) =>
        Own.GetCurrentAnimatorClipInfo(layerIndex, clips);

    public void GetNextAnimatorClipInfo(int layerIndex, List<AnimatorClipInfo> clips) => Own.GetNextAnimatorClipInfo(layerIndex, clips);
    public int GetCurrentAnimatorClipInfoCount(int layerIndex) => Own.GetCurrentAnimatorClipInfoCount(layerIndex);
    public int GetNextAnimatorClipInfoCount(int layerIndex) => Own.GetNextAnimatorClipInfoCount(layerIndex);

    // Layers, and the components next to the animator.
    public int layerCount => Own.layerCount;
    public string GetLayerName(int layerIndex) => Own.GetLayerName(layerIndex);
    public int GetLayerIndex(string layerName) => Own.GetLayerIndex(layerName);
    public float GetLayerWeight(int layerIndex) => Own.GetLayerWeight(layerIndex);
    public void SetLayerWeight(int layerIndex, float weight) => Own.SetLayerWeight(layerIndex, weight);
    public T? GetBehaviour<T>() where T : Component => Own.GetBehaviour<T>();
    public T[] GetBehaviours<T>() where T : Component => Own.GetBehaviours<T>();
    public Component[] GetBehaviours(int fullPathHash, int layerIndex) => Own.GetBehaviours(fullPathHash, layerIndex);

    // Events. Before there is an animator, registering and unregistering have no effect.
    public void RegisterAnimationEventCallback(
        Action<string, string>? stringEventCallback, Action<string, int>? intEventCallback, Action<string, float>? floatEventCallback) =>
        animator?.RegisterAnimationEventCallback(stringEventCallback, intEventCallback, floatEventCallback);

    public void UnregisterAnimationEventCallback() => animator?.UnregisterAnimationEventCallback();
    public void UnregisterAnimationIntEventCallback() => animator?.UnregisterAnimationIntEventCallback();
    public void UnregisterAnimationFloatEventCallback() => animator?.UnregisterAnimationFloatEventCallback();
    public void UnregisterAnimationStringEventCallback() => animator?.UnregisterAnimationStringEventCallback();

    // Root motion and body.
    public bool applyRootMotion { get => Own.applyRootMotion; set => Own.applyRootMotion = value; }
    public bool hasRootMotion => Own.hasRootMotion;
    public bool isHuman => Own.isHuman;
    public bool isOptimizable => Own.isOptimizable;
    public bool hasTransformHierarchy => Own.hasTransformHierarchy;
    public bool stabilizeFeet { get => Own.stabilizeFeet; set => Own.stabilizeFeet = value; }
    public bool layersAffectMassCenter { get => Own.layersAffectMassCenter; set => Own.layersAffectMassCenter = value; }
    public float feetPivotActive { get => Own.feetPivotActive; set => Own.feetPivotActive = value; }
    public float gravityWeight => Own.gravityWeight;
    public float humanScale => Own.humanScale;
    public float pivotWeight => Own.pivotWeight;
    public float leftFeetBottomHeight => Own.leftFeetBottomHeight;
    public float rightFeetBottomHeight => Own.rightFeetBottomHeight;
    public Vector3 bodyPosition { get => Own.bodyPosition; set => Own.bodyPosition = value; }
    public Vector3 rootPosition { get => Own.rootPosition; set => Own.rootPosition = value; }
    public Vector3 deltaPosition => Own.deltaPosition;
    public Vector3 pivotPosition => Own.pivotPosition;
    public Vector3 velocity => Own.velocity;
    public Vector3 angularVelocity => Own.angularVelocity;
    public Quaternion bodyRotation { get => Own.bodyRotation; set => Own.bodyRotation = value; }
    public Quaternion rootRotation { get => Own.rootRotation; set => Own.rootRotation = value; }
    public Quaternion deltaRotation => Own.deltaRotation;
    public void ApplyBuiltinRootMotion() => Own.ApplyBuiltinRootMotion();

    // Target matching.
    public bool isMatchingTarget => Own.isMatchingTarget;
    public Vector3 targetPosition => Own.targetPosition;
    public Quaternion targetRotation => Own.targetRotation;
    public void SetTarget(int bodyPart, float targetNormalizedTime) => Own.SetTarget(bodyPart, targetNormalizedTime);
    public void InterruptMatchTarget(bool completeMatch = true) => Own.InterruptMatchTarget(completeMatch);

    public void MatchTarget(
        Vector3 position, Quaternion rotation, int bodyPart, float startNormalizedTime, float targetNormalizedTime = 1) =>
        Own.MatchTarget(position, rotation, bodyPart, startNormalizedTime, targetNormalizedTime);

    // Inverse kinematics.
    public Transform? GetBoneTransform(int humanBoneId) => Own.GetBoneTransform(humanBoneId);
    public void SetBoneLocalRotation(int humanBoneId, Quaternion rotation) => Own.SetBoneLocalRotation(humanBoneId, rotation);
    public Vector3 GetIKPosition(int goal) => Own.GetIKPosition(goal);
    public float GetIKPositionWeight(int goal) => Own.GetIKPositionWeight(goal);
    public Quaternion GetIKRotation(int goal) => Own.GetIKRotation(goal);
    public float GetIKRotationWeight(int goal) => Own.GetIKRotationWeight(goal);
    public Vector3 GetIKHintPosition(int hint) => Own.GetIKHintPosition(hint);
    public float GetIKHintPositionWeight(int hint) => Own.GetIKHintPositionWeight(hint);
    public void SetIKPosition(int goal, Vector3 position) => Own.SetIKPosition(goal, position);
    public void SetIKPositionWeight(int goal, float weight) => Own.SetIKPositionWeight(goal, weight);
    public void SetIKRotation(int goal, Quaternion rotation) => Own.SetIKRotation(goal, rotation);
    public void SetIKRotationWeight(int goal, float weight) => Own.SetIKRotationWeight(goal, weight);
    public void SetIKHintPosition(int hint, Vector3 position) => Own.SetIKHintPosition(hint, position);
    public void SetIKHintPositionWeight(int hint, float weight) => Own.SetIKHintPositionWeight(hint, weight);
    public void SetLookAtPosition(Vector3 position) => Own.SetLookAtPosition(position);

    public void SetLookAtWeight(float weight, float body = 0, float head = 1, float eyes = 0, float clamp = .5f) =>
        Own.SetLookAtWeight(weight, body, head, eyes, clamp);

    // Recording.
    public float playbackTime { get => Own.playbackTime; set => Own.playbackTime = value; }
    public float recorderStartTime { get => Own.recorderStartTime; set => Own.recorderStartTime = value; }
    public float recorderStopTime { get => Own.recorderStopTime; set => Own.recorderStopTime = value; }
    public void StartPlayback() => Own.StartPlayback();
    public void StopPlayback() => Own.StopPlayback();
    public void StartRecording(int frameCount) => Own.StartRecording(frameCount);
    public void StopRecording() => Own.StopRecording();
}
