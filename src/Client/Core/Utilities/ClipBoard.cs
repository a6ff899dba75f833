namespace G4;

public interface IClipable<T>
{
    /// <summary>Returns a deep copy.</summary>
    T Copy();

    /// <summary>Returns the value to cut.</summary>
    T Clip();

    void Paste(T value);
}

/// <summary>Holds one copied value, which can be pasted any number of times.</summary>
public sealed class ClipBoard<T> where T : class, IClipable<T>
{
    T? copied;

    public bool CanPaste => copied != null;

    public void Copy(T obj) => copied = obj.Copy();

    public void Paste(T obj)
    {
        if (copied != null) obj.Paste(copied);
    }
}
