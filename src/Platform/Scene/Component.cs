using System.Collections;

namespace Platform;

/// <summary>Public fields and properties can be set by templates.</summary>
public abstract class Component : EngineObject
{
    public SceneObject SceneObject => null!;
    public Transform Transform => null!;
    public RectTransform RectTransform => null!;
    /// <summary>Own flag.</summary>
    public bool Enabled { get; set; }
    /// <summary>Enabled and active in the scene.</summary>
    public bool IsRunning => default;
    /// <summary>Runs to its first wait before it returns; yields null or a Wait, all else counts as null.</summary>
    public Routine StartRoutine(IEnumerator steps) => null!;
    public void StopRoutines() { }
    /// <summary>Inside Add and Clone; on an inactive object at its first activation.</summary>
    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }
    /// <summary>Once, before the first OnUpdate.</summary>
    protected virtual void OnStart() { }
    protected virtual void OnUpdate() { }
    protected virtual void OnLateUpdate() { }
    /// <summary>The program went to the background or came back.</summary>
    protected virtual void OnPause(bool paused) { }
    /// <summary>The own rectangle has another size.</summary>
    protected virtual void OnResize() { }
    protected virtual void OnTriggerEnter(Collider other) { }
    /// <summary>Not when the other was deactivated.</summary>
    protected virtual void OnTriggerExit(Collider other) { }
}
