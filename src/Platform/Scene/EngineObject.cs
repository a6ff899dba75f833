namespace Platform;

/// <summary>Whatever can be destroyed; afterwards it equals null.</summary>
public abstract class EngineObject
{
    public int InstanceId => default;
    /// <summary>At the end of the frame, or so many seconds later; a component goes alone.</summary>
    public void Destroy(float after = 0) { }
    /// <summary>For list pools only.</summary>
    public void DestroyNow() { }

    public static bool operator ==(EngineObject? a, EngineObject? b) => ReferenceEquals(a, b);
    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);
    public override bool Equals(object? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => InstanceId;
}

/// <summary>The thing, or a real null for ?. and ??.</summary>
public static class AliveExtensions
{
    extension<T>(T? thing) where T : EngineObject
    {
        public T? Alive => default;
    }
}

/// <summary>Loaded by path or made by code, and shared.</summary>
public abstract class Resource : EngineObject
{
    public string Name { get; set; } = "";
}
