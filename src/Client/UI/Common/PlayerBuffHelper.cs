namespace UI;

[Later("Common UI")]
public static class PlayerBuffHelper
{
    /// <summary>Fractional properties travel in ten-thousandths.</summary>
    public static float GetRealPropValue(CBuffProperty? row, float value) => row is { ValueType: not 0 } ? value / 10000 : value;

    /// <inheritdoc cref="GetRealPropValue(CBuffProperty, float)"/>
    public static float GetRealPropValue(int valueID, float value) => GetRealPropValue(CH<CBuffProperty>.I(valueID), value);
}
