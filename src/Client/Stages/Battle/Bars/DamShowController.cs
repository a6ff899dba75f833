/// <summary>
/// Passes a damage number to the material of the object's particle system, as "_Len" glyphs: "_v1" is the last one, "_v2" the one before
/// it, and so on.
/// </summary>
public sealed class DamShowController : Component
{
    /// <summary>The percent sign, which is added to values below 1. These are shown as percentages.</summary>
    const int PercentGlyph = 10;

    public void SetValue(float damage, float r, float g, float b, float size) => SetValue(damage, r, g, b, size, size, size);

    public void SetValue(float damage, float r, float g, float b, float xSize, float ySize, float zSize)
    {
        if (SceneObject.Find<ParticleSystem>() is not { } particle || particle.Material == null) return;

        float amount = Math.Abs(damage);
        bool isPercent = amount < 1;
        long shown = (long)MathF.Ceiling(isPercent ? amount * 100 : amount);
        var glyphs = $"{shown}".Select(digit => digit - '0').ToList();
        if (isPercent) glyphs.Add(PercentGlyph);

        var material = particle.OwnMaterial();
        material.Color = new(r, g, b);
        material.Values.Set("_Len", glyphs.Count);
        for (int i = 0; i < glyphs.Count; i++) material.Values.Set($"_v{glyphs.Count - i}", glyphs[i]);

        Transform.LocalScale =
            new(glyphs.Count * xSize / material.Values.GetFloat("_x_cnt"), ySize / material.Values.GetFloat("_y_cnt"), zSize);
    }
}
