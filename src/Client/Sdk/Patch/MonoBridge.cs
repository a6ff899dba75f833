/// <summary>The life of a scene object, as patch code can take part in it.</summary>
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

/// <summary>Lets a class of a patch act as a component: a template names it, and hands it values.</summary>
public sealed class MonoBridge : Component, ITemplateAware
{
    public string targetClass = "";

    /// <summary>In a template, by type: <c>&lt;data>&lt;intValues Keys="speed,size" Values="3 4"/>&lt;/data></c>.</summary>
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

    /// <summary>The game ships no such class: a patch that brings one replaces this method.</summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    static IMonoInterface? CreateGenerate(string className)
    {
        Log.Error($"Mono interface implement not found, named {className}");
        return null;
    }
}
