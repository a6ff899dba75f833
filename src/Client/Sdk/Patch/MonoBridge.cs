/// <summary>Lifecycle callbacks of a scene object for patch code.</summary>
public interface IMonoInterface
{
    StringMixedDictionary? data { get; set; }

    void OnCreate();
    void OnStart();
    void OnUpdate();
    void OnLateUpdate();
    void OnEnable();
    void OnDisable();
    void OnDestroy();
}

/// <summary>A component whose behaviour is a class from a patch. A template specifies the class and its data.</summary>
public sealed class MonoBridge : Component, ITemplateAware
{
    public string targetClass = "";

    /// <summary>Written in a template by type: <c>&lt;data>&lt;intValues Keys="speed,size" Values="3 4"/>&lt;/data></c>.</summary>
    public StringMixedDictionary? data;

    IMonoInterface? target;

    public bool HasValue(string key) => data?.ContainsKey(key) == true;
    public T? GetValue<T>(string key) => HasValue(key) ? data![key].GetValue<T>() : default;
    public void SetValue<T>(string key, T value) => (data ??= [])[key] = MixedValue.New(value);

    public bool TryGetValue<T>(string key, out T? value)
    {
        value = GetValue<T>(key);
        return HasValue(key);
    }

    void ITemplateAware.OnTemplateBuilt() => data?.OnAfterDeserialize();

    protected override void OnCreate()
    {
        if (targetClass == "") return;

        target = MonoHelper.Create(targetClass);
        if (target == null) Log.Error($"Instantiate MonoInterface <{targetClass}> failed.");
        target?.data = data;
        target?.OnCreate();
    }

    protected override void OnStart() => target?.OnStart();
    protected override void OnUpdate() => target?.OnUpdate();
    protected override void OnLateUpdate() => target?.OnLateUpdate();
    protected override void OnEnable() => target?.OnEnable();
    protected override void OnDisable() => target?.OnDisable();
    protected override void OnDestroy() => target?.OnDestroy();
}

public static class MonoHelper
{
    public static IMonoInterface? Create(string className) => CreateGenerate(className);

    /// <summary>The game doesn't contain any such classes. A patch that adds one replaces this method.</summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    static IMonoInterface? CreateGenerate(string className)
    {
        Log.Error($"Mono interface implement not found, named {className}");
        return null;
    }
}
