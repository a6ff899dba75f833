using Common.Cache;

namespace UI;

/// <summary>
/// Something that moves over the level for a while, and is then handed back, once, even when its window is hidden meanwhile. Showing the
/// world map ends it early.
/// </summary>
public abstract class FlyingThing : Component
{
    Action<SceneObject>? showInfoEndAction;

    internal static bool IsOnWorldMap => WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD;

    protected virtual bool IsInWrongView => IsOnWorldMap;

    string LifeName => $"{nameof(FlyingThing)}_{InstanceId}";

    /// <summary>A pooled copy of a model under a parent; of more than 30 the oldest is taken.</summary>
    internal static T Spawn<T>(int panelId, string key, SceneObject model, RectTransform parent) where T : FlyingThing
    {
        var copy = ObjectPoolManager.I.Spawn(panelId, key, model)!.go;
        copy.SetParent(parent.SceneObject, keepPlace: false);
        copy.Active = true;
        return copy.Get<T>();
    }

    internal static Action<SceneObject> Recycler(int panelId, string key) => copy => ObjectPoolManager.I.Recycle(panelId, key, copy);

    /// <summary>Runs the steps, in place of those of an earlier life, and ends with them.</summary>
    protected void Live(IEnumerator steps, Action<SceneObject>? onEnd)
    {
        Halt();
        showInfoEndAction = onEnd;
        RoutineMgr.StartRoutine(Life(), LifeName, this);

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

    protected Vector2 Local(Vector3 worldPoint) => SceneObject.Parent!.Transform.ToLocal(worldPoint).XY;

    protected override void OnUpdate()
    {
        if (showInfoEndAction != null && IsInWrongView) End();
    }

    void Halt()
    {
        RoutineMgr.StopRoutine(LifeName);
        Tween.KillAll(Transform);
    }

    void End()
    {
        var due = showInfoEndAction;
        showInfoEndAction = null;
        Halt();
        due?.Invoke(SceneObject);
    }
}
