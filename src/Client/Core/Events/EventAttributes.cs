namespace Common;

/// <summary>Says what an event carries, in order. A kind without one carries nothing.</summary>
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

/// <summary>The method fires the kind that it gets here, with one thing of each of its type parameters.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public class FiresAttribute : Attribute;

/// <summary>The method fires the kind that it gets here, with things of these types.</summary>
public sealed class FiresAttribute<T1, T2> : FiresAttribute;
