namespace G4;

public interface IClipable<T>
{
    /// <summary>A copy that shares nothing with the original.</summary>
    T Copy();

    /// <summary>The value for cutting.</summary>
    T Clip();

    void Paste(T value);
}

/// <summary>Holds one copied value, which can be pasted any number of times.</summary>
public sealed class ClipBoard<T> where T : class, IClipable<T>
{
    T? m_Object;

    public bool CanPaste => m_Object != null;

    public void Copy(T obj) => m_Object = obj.Copy();

    public void Paste(T obj)
    {
        if (m_Object != null) obj.Paste(m_Object);
    }
}
