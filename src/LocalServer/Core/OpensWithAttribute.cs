using System.Reflection;

namespace LocalServer;

/// <summary>
/// Marks a feature, or one of its requests, that unlocks later in the game. Requests are refused until the unlock key is open, since
/// programs other than our client may send them earlier.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
sealed class OpensWithAttribute(string key) : Attribute
{
    /// <summary>Returns the unlock key that a request needs; null if neither its method nor the feature is marked.</summary>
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
