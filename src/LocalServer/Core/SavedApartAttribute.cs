namespace LocalServer;

/// <summary>Marks a section that grows large. It is saved in a separate file, so that it doesn't slow down every save.</summary>
[AttributeUsage(AttributeTargets.Class)]
sealed class SavedApartAttribute : Attribute
{
    /// <summary>Names of all sections with this attribute.</summary>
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
