using System.Globalization;

namespace Cfg.H;

/// <summary>How play credit is written. Packs cost nothing else, so no price has the sign of any money.</summary>
public static class PlayMoney
{
    public static string Write(decimal amount) => string.Create(CultureInfo.InvariantCulture, $"☀{amount:0.00}");

    public static string Write(float amount) => Write((decimal)MathF.Round(amount * 100) / 100);
}
