namespace Platform;

/// <summary>Base class of everything that can be destroyed. A destroyed object equals null.</summary>
public abstract class EngineObject
{
    static int lastId;
    bool isDestroying;

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);

    internal bool IsDestroyed { get; private set; }

    /// <summary>
    /// Destroys it just before the next drawing, or after the given number of seconds of game time. For a component, its object is kept.
    /// </summary>
    public void Destroy(float after = 0)
    {
        if (!IsDestroyed) World.ScheduleDestroy(this, after);
    }

    /// <summary>Destroys it immediately. Use <see cref="Destroy"/> if other code may still need the object in this frame.</summary>
    public void DestroyNow()
    {
        if (isDestroying) return;

        isDestroying = true;
        ReleaseResources();
        IsDestroyed = true;
    }

    /// <summary>Releases what the object holds. Called once, just before the object starts to equal null.</summary>
    internal virtual void ReleaseResources() { }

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
        /// <summary>The object itself, or a true null once it is destroyed, for use with ?. and ??.</summary>
        public T? Alive => thing is { IsDestroyed: false } ? thing : null;
    }
}

/// <summary>A shared object that was loaded by path or created by code.</summary>
public abstract class Resource : EngineObject
{
    public string Name { get; set; } = "";

    public override string ToString() => $"{GetType().Name} {Name}";
}
