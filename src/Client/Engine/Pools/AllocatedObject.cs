namespace GameEngine;

public interface IPoolObject
{
    void alloc();

    /// <summary>Resets the object. Called when the object is returned to its pool or destroyed.</summary>
    void free();
}

/// <summary>
/// Base class of the logic engine's objects, and of windows and widgets. Destroying an object also frees it, unless it has been freed
/// already.
/// </summary>
public class AllocatedObject : IPoolObject
{
    protected object? mTag;
    protected bool mIsDestroy, mIsFree;

    public virtual void destroy()
    {
        mTag = null;
        mIsDestroy = true;
        if (mIsFree) return;

        free();
        mIsFree = true;
    }

    public virtual void alloc() { }
    public virtual void free() => mIsFree = true;
    public bool isDestroy() => mIsDestroy;

    public object? getTag() => mTag;
    public virtual void setTag(object? tag) => mTag = tag;
}
