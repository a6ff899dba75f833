using System.Reflection;

namespace LocalServer;

/// <summary>
/// Marks a feature, or one of its requests, that comes later in the game. It is refused until its unlock key is open, since programs other
/// than our client may ask for it earlier.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
sealed class OpensWithAttribute(string key) : Attribute
{
    /// <summary>The unlock key of a request; null when it is open from the first stage on.</summary>
    public static string? KeyOf(MethodInfo method) =>
        (method.GetCustomAttribute<OpensWithAttribute>() ?? method.ReflectedType!.GetCustomAttribute<OpensWithAttribute>())?.Key;

    public static IMessage RefusalOf(IMessage request)
    {
        var refusal = (IResultMessage)Activator.CreateInstance(((IRequest)request).Answer)!;
        refusal.Result = ErrCodeConditionFailed;
        return refusal;
    }

    string Key => key;
}
