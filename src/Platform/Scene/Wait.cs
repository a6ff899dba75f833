using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>What a routine may yield and an async method may await.</summary>
public abstract class Wait
{
    /// <summary>The same as yield return null.</summary>
    public static Wait NextFrame => null!;
    /// <summary>After drawing.</summary>
    public static Wait EndOfFrame => null!;
    /// <summary>Of game time; may be kept and shared.</summary>
    public static Wait Seconds(float seconds) => null!;
    public static Wait RealSeconds(float seconds) => null!;
    /// <summary>Asked once a frame.</summary>
    public static Wait Until(Func<bool> condition) => null!;

    /// <summary>Lets an async method await this.</summary>
    public TaskAwaiter GetAwaiter() => throw new NotImplementedException();
}

public sealed class Routine : Wait
{
    public bool IsDone => default;
    public void Stop() { }
}

/// <summary>Runs in the background.</summary>
public class Loading : Wait
{
    public bool IsDone => default;
    public float Progress => default;
    public string? Error => default;
}

/// <summary>Await gives the result or throws LoadingException.</summary>
public class Loading<T> : Loading where T : class
{
    public T? Result => default;

    /// <summary>Await gives the result.</summary>
    public new TaskAwaiter<T?> GetAwaiter() => throw new NotImplementedException();
}

public sealed class LoadingException(string message) : Exception(message);
