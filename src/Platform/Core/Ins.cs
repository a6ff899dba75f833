namespace THelper;

/// <summary>
/// Base class of managers and data holders with a single instance, created on first use and kept until it is cleared. Main thread only.
/// </summary>
public class Ins<T> where T : class, new()
{
    static T? s_Ins;

    protected bool m_DebugEnable = true;

    public static T I => s_Ins ??= Make();

    public virtual string? ObjectToString(object obj) => obj.ToString();

    /// <summary>For breakpoints: converts the arguments to text but writes nothing.</summary>
    public void Debug(string msg, params object?[]? para)
    {
        if (para == null || !m_DebugEnable) return;

        for (int i = 0; i < para.Length; i++)
        {
            if (para[i] is { } value)
                para[i] = value is ValueType ? value.ToString() : ObjectToString(value);
        }
    }

    /// <summary>Called on the new instance. <see cref="I"/> must not be used before this returns, as it would create another one.</summary>
    protected virtual void OnCreated() { }

    /// <summary>Drops the instance, so that the next use creates a new one.</summary>
    protected static void ClearInstance() => s_Ins = null;

    static T Make()
    {
        var created = new T();
        (created as Ins<T>)?.OnCreated();
        return created;
    }
}
