namespace GameEngine;

/// <summary>A manager that registers itself when it is made; the last one made wins.</summary>
public abstract class Singleton<T> where T : Singleton<T>
{
    static T? msSingleton;

    protected Singleton() => msSingleton = (T)this;

    /// <summary>Never makes one: null before the engine exists and after it is destroyed.</summary>
    public static T getSingletonPtr() => msSingleton!;

    public static bool exists() => msSingleton != null;

    public virtual void destroy()
    {
        if (msSingleton == this) msSingleton = null;
    }
}
