using System.Reflection;

namespace THelper;

/// <summary>Calls non-public methods of <typeparamref name="T"/> by name, without a prefix: if that is "On", "Open" calls OnOpen.</summary>
public sealed class InvokeHelper<T>
{
    readonly Dictionary<string, MethodInfo> funcs = [];

    public InvokeHelper(string prefix)
    {
        foreach (var method in typeof(T).GetMethods(BindingFlags.Instance | BindingFlags.NonPublic))
        {
            if (method.Name.StartsWith(prefix, StringComparison.Ordinal))
                funcs[method.Name[prefix.Length..]] = method;
        }
    }

    /// <summary>Returns false if there is no such method.</summary>
    public bool Invoke(T _this, string func, params object?[]? args)
    {
        if (!funcs.TryGetValue(func, out var method)) return false;

        method.Invoke(_this, BindingFlags.DoNotWrapExceptions, null, args, null);
        return true;
    }
}
