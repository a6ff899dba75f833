using System.Reflection;

namespace LocalServer;

/// <summary>
/// A name under which earlier versions saved this class, member or enum value. Add one whenever you rename something. There can be several;
/// keep each for as long as players may have saves from that version.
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
