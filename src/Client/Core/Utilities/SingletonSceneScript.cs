/// <summary>A singleton component. It is created when needed, on an object of the same name that persists across scenes.</summary>
public abstract class SingletonSceneScript<T> : Component where T : SingletonSceneScript<T>, new()
{
    static T? instance;

    /// <summary>Remains the same until <see cref="CleanInstance"/> is called, even if it has been destroyed.</summary>
    public static T Instance
    {
        get
        {
            if (!ReferenceEquals(instance, null)) return instance;

            var holder = new SceneObject(typeof(T).Name);
            holder.KeepOnLoad();
            return instance = holder.Add<T>();
        }
    }

    /// <summary>Subclasses must call this when they are destroyed, so that the next access creates a new instance.</summary>
    public static void CleanInstance() => instance = null;
}
