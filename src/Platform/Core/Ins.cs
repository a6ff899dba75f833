namespace THelper;

/// <summary>
/// The one instance of a manager or data holder, made at first use and kept for the whole process.
/// Derive from it, or reach any class as <c>Ins&lt;T&gt;.I</c>. Main thread only.
/// </summary>
public class Ins<T> where T : class, new()
{
    static T? s_Ins;

    protected bool m_DebugEnable = true;

    public static T I => s_Ins ??= Make();

    public virtual string? ObjectToString(object obj) => obj.ToString();

    /// <summary>A place for a breakpoint around requests and answers: turns the arguments into their texts and writes nothing.</summary>
    public void Debug(string msg, params object?[]? para)
    {
        if (para == null || !m_DebugEnable) return;

        for (int i = 0; i < para.Length; i++)
        {
            if (para[i] is { } value)
                para[i] = value is ValueType ? value.ToString() : ObjectToString(value);
        }
    }

    /// <summary>Called when it has become the one instance.</summary>
    protected virtual void OnMade() { }

    /// <summary>Lets the next use make a new instance.</summary>
    protected static void LetGo() => s_Ins = null;

    static T Make()
    {
        var made = new T();
        (made as Ins<T>)?.OnMade();
        return made;
    }
}
