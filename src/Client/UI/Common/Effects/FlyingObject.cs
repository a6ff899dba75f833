using Common.Cache;

namespace UI;

/// <summary>
/// An object that moves across the screen for a while and then ends with a callback, even if its window is hidden in the meantime.
/// Showing the world map ends the movement early, unless a subclass decides otherwise.
/// </summary>
public abstract class FlyingObject : Component
{
    Action<SceneObject>? showInfoEndAction;

    internal static bool IsOnWorldMap => WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD;

    protected virtual bool IsInWrongView => IsOnWorldMap;

    string RoutineName => $"{nameof(FlyingObject)}_{InstanceId}";

    /// <summary>Returns a pooled copy of a model below a parent. If 30 are already in use, the oldest is reused.</summary>
    internal static T Spawn<T>(int panelId, string key, SceneObject model, RectTransform parent) where T : FlyingObject
    {
        var copy = ObjectPoolManager.I.Spawn(panelId, key, model)!.go;
        copy.SetParent(parent.SceneObject, keepPlace: false);
        copy.Active = true;
        return copy.Get<T>();
    }

    internal static Action<SceneObject> Recycler(int panelId, string key) => copy => ObjectPoolManager.I.Recycle(panelId, key, copy);

    /// <summary>Runs the steps, stopping any that are still running for this object, and ends the movement after them.</summary>
    protected void Live(IEnumerator steps, Action<SceneObject>? onEnd)
    {
        StopMovement();
        showInfoEndAction = onEnd;
        RoutineMgr.StartRoutine(Life(), RoutineName, this);

        IEnumerator Life()
        {
            yield return steps;
            End();
        }
    }

    protected void Put(Vector2 localPoint, float scale)
    {
        Transform.LocalPosition = new(localPoint, 0);
        Transform.LocalScale = new(scale);
    }

    protected Tween MoveTo(Vector2 localPoint, float seconds) => Tween.MoveLocal(Transform, new(localPoint, 0), seconds).Ease(Ease.Linear);

    protected Tween Rise(float height, float seconds) => MoveTo(Transform.LocalPosition.XY + new Vector2(0, height), seconds);

    protected Tween ScaleTo(float scale, float seconds) => Tween.Scale(Transform, new(scale), seconds).Ease(Ease.Linear);

    protected Vector2 ToLocal(Vector3 worldPoint) => SceneObject.Parent!.Transform.ToLocal(worldPoint).XY;

    protected override void OnUpdate()
    {
        if (showInfoEndAction != null && IsInWrongView) End();
    }

    void StopMovement()
    {
        RoutineMgr.StopRoutine(RoutineName);
        Tween.KillAll(Transform);
    }

    void End()
    {
        var due = showInfoEndAction;
        showInfoEndAction = null;
        StopMovement();
        due?.Invoke(SceneObject);
    }
}
