namespace LocalServer;

/// <summary>
/// For what is long and changes less often than the rest: it is saved in a file of its own, so that nothing else waits for it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
sealed class SavedApartAttribute : Attribute
{
    /// <summary>The names of all such sections.</summary>
    public static string[] Names { get; } =
    [
        .. typeof(SavedApartAttribute).Assembly.GetTypes()
            .Where(type => type.IsDefined(typeof(SavedApartAttribute), inherit: false))
            .Select(type => type.Name),
    ];

    public static class IsOn<T>
    {
        public static readonly bool Value = typeof(T).IsDefined(typeof(SavedApartAttribute), inherit: false);
    }
}
