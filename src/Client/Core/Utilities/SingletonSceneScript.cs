/// <summary>A component of which there is one, made at first use on an object of its name that outlives scenes.</summary>
public abstract class SingletonSceneScript<T> : Component where T : SingletonSceneScript<T>, new()
{
    static T? instance;

    /// <summary>Stays the same, even when destroyed, until <see cref="CleanInstance"/>.</summary>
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

    /// <summary>Called by the component when it goes away. The next use makes a new one.</summary>
    public static void CleanInstance() => instance = null;
}
