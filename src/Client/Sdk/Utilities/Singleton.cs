/// <summary>A class with a single instance, which is created on first use.</summary>
public class Singleton<T> where T : class, new()
{
    static T? instance;

    public static T Instance => instance ??= new T();

    /// <summary>Drops the instance. The next access creates a new one.</summary>
    public static void CleanInstance() => instance = null;
}
