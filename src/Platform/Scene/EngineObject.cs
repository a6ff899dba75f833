namespace Platform;

/// <summary>Whatever can be destroyed; afterwards it equals null.</summary>
public abstract class EngineObject
{
    static int lastId;
    bool vanishing;

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);

    internal bool IsDestroyed { get; private set; }

    /// <summary>Destroys it at the end of the frame, or that many seconds of game time later. A component goes alone.</summary>
    public void Destroy(float after = 0)
    {
        if (!IsDestroyed) World.Doom(this, after);
    }

    /// <summary>Only list pools may call this: everybody else counts on an object lasting to the end of the frame.</summary>
    public void DestroyNow()
    {
        if (vanishing) return;

        vanishing = true;
        Vanish();
        IsDestroyed = true;
    }

    /// <summary>Lets go of what the object holds. Runs once, just before it begins to equal null.</summary>
    internal virtual void Vanish() { }

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        a is null ? b is null || b.IsDestroyed
        : b is null ? a.IsDestroyed
        : ReferenceEquals(a, b);

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);
    public override bool Equals(object? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => InstanceId;
}

public static class AliveExtensions
{
    extension<T>(T? thing) where T : EngineObject
    {
        /// <summary>The thing, or a real null for ?. and ?? once it is destroyed.</summary>
        public T? Alive => thing is { IsDestroyed: false } ? thing : null;
    }
}

/// <summary>Loaded by path or made by code, and shared.</summary>
public abstract class Resource : EngineObject
{
    public string Name { get; set; } = "";

    public override string ToString() => $"{GetType().Name} {Name}";
}
