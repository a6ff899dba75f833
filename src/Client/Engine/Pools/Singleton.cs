namespace GameEngine;

/// <summary>A manager that registers itself on creation. A newer instance replaces the previous one.</summary>
public abstract class Singleton<T> where T : Singleton<T>
{
    static T? msSingleton;

    protected Singleton() => msSingleton = (T)this;

    /// <summary>Doesn't create an instance: returns null if there is none.</summary>
    public static T getSingletonPtr() => msSingleton!;

    public static bool exists() => msSingleton != null;

    public virtual void destroy()
    {
        if (msSingleton == this) msSingleton = null;
    }
}
