namespace Common;

/// <summary>Declares the types of an event's arguments, in order. An event type without this attribute has none.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract class CarriesAttribute : Attribute;

/// <inheritdoc/>
public sealed class CarriesAttribute<T1> : CarriesAttribute;

/// <inheritdoc/>
public sealed class CarriesAttribute<T1, T2> : CarriesAttribute;

/// <inheritdoc/>
public sealed class CarriesAttribute<T1, T2, T3> : CarriesAttribute;

/// <inheritdoc/>
public sealed class CarriesAttribute<T1, T2, T3, T4> : CarriesAttribute;

/// <summary>Marks the type of the event that a method fires, with one argument for each type parameter of the method.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public class FiresAttribute : Attribute;

/// <summary>Marks the type of the event that a method fires, with arguments of the given types.</summary>
public sealed class FiresAttribute<T1, T2> : FiresAttribute;
