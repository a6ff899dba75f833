namespace Render;

/// <summary>An effect of <see cref="EffectManager"/>. Until its template has been loaded, an empty object is its placeholder.</summary>
public sealed class Effect(int id, int gId, SceneObject obj)
{
    /// <summary>The id of its row in the list of effects.</summary>
    public int Id => id;

    /// <summary>A unique id, which stays the same when the effect is reused.</summary>
    public int GId => gId;

    public SceneObject Obj { get; private set; } = obj;

    /// <summary>When the effect ends by itself, in server milliseconds; 0 for never.</summary>
    public long ReleaseTime { get; set; }

    /// <summary>Called once, when the effect ends or is removed.</summary>
    public Action? DestroyCallback { get; set; }

    public bool Active
    {
        get => Obj.Alive is { Active: true };
        set => Obj.Alive?.Active = value;
    }

    public SceneObject? Parent
    {
        get => Obj.Alive?.Parent;
        set => Obj.Alive?.SetParent(value, keepPlace: false);
    }

    public Vector3 Position
    {
        get => Obj.Alive?.Transform.Position ?? default;
        set => Obj.Alive?.Transform.Position = value;
    }

    public Vector3 LocalPosition
    {
        get => Obj.Alive?.Transform.LocalPosition ?? default;
        set => Obj.Alive?.Transform.LocalPosition = value;
    }

    public Vector3 LocalScale
    {
        get => Obj.Alive?.Transform.LocalScale ?? Vector3.One;
        set => Obj.Alive?.Transform.LocalScale = value;
    }

    internal void Reset()
    {
        ReleaseTime = 0;
        DestroyCallback = null;
        Active = false;
        Obj.Alive?.Transform.ResetLocal();
    }

    internal void End()
    {
        var callback = DestroyCallback;
        DestroyCallback = null;
        callback?.Invoke();
    }

    /// <summary>Replaces the placeholder with the loaded effect.</summary>
    internal void ReplacePlaceholder(SceneObject real)
    {
        if (Obj.Alive is not { } before)
        {
            real.Destroy();
            return;
        }

        real.SetParent(before.Parent);
        real.Transform.LocalPosition = before.Transform.LocalPosition;
        real.Transform.LocalRotation = before.Transform.LocalRotation;
        real.Transform.LocalScale = before.Transform.LocalScale;
        real.Active = before.Active;
        before.Destroy();
        Obj = real;
    }
}
