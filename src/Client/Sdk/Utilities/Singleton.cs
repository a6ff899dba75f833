/// <summary>One shared instance of a class, made at its first use.</summary>
public class Singleton<T> where T : class, new()
{
    static T? instance;

    public static T Instance => instance ??= new T();

    /// <summary>The next use makes a new one.</summary>
    public static void CleanInstance() => instance = null;
}
