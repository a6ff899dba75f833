namespace GameEngine;

public interface IPoolObject
{
    void alloc();

    /// <summary>Lets go of what the object holds; a pool calls it when it takes the object back.</summary>
    void free();
}

/// <summary>The root of the logic engine's objects, and of windows and widgets: freed at most once by being destroyed.</summary>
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
