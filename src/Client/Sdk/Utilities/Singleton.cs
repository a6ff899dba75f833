/// <summary>One shared instance of a class, made at its first use.</summary>
public class Singleton<T> where T : class, new()
{
    static T? mInstance;

    public static T Instance => mInstance ??= new T();

    /// <summary>The next use makes a new one.</summary>
    public static void CleanInstance() => mInstance = null;
}
