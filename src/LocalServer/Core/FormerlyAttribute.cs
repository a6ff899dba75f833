using System.Reflection;

namespace LocalServer;

/// <summary>
/// The name under which earlier programs have saved this class, member or enum value. Put it on whatever you rename; several names may
/// stand on one, and each stays as long as there are players who come from that far back.
/// </summary>
[AttributeUsage(
    AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Property | AttributeTargets.Field,
    AllowMultiple = true,
    Inherited = false)]
sealed class FormerlyAttribute(string name) : Attribute
{
    public string Name => name;

    public static IEnumerable<string> NamesOf(MemberInfo renamed) =>
        renamed.GetCustomAttributes<FormerlyAttribute>(inherit: false).Select(earlier => earlier.Name);
}
