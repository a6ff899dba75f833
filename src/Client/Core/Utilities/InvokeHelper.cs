using System.Reflection;

namespace THelper;

/// <summary>Calls the non-public methods of <typeparamref name="T"/> by name: with the prefix "On", "Open" is OnOpen.</summary>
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

    /// <summary>False when there is no such method.</summary>
    public bool Invoke(T _this, string func, params object?[]? args)
    {
        if (!funcs.TryGetValue(func, out var method)) return false;

        method.Invoke(_this, BindingFlags.DoNotWrapExceptions, null, args, null);
        return true;
    }
}
