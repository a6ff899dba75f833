namespace Skeln.UI;

/// <summary>An image that can be blended with a mask picture.</summary>
[Tag("image")]
public class SkelnImage : Image
{
    public enum BlendType { Multiply, Overlay }

    static readonly ShaderKey maskId = "_Mask", maskColorId = "_MaskColor";
    static Material? g4UIMultiplyMat, g4UIOverlayMat;

    /// <summary>How the mask is blended with the picture.</summary>
    public BlendType blendType
    {
        get;
        set
        {
            if (field == value) return;

            bool blends = Material != null && Material == BlendMaterial(field);
            field = value;
            if (blends) Material = BlendMaterial(value);
        }
    }

    /// <summary>Covers the whole picture. Setting it changes every image that shares this one's material.</summary>
    public Picture MaskSprite
    {
        set
        {
            var values = MaskedMaterial.Values;
            values.Set(maskId, value.OwnTexture);
            if (!values.Has(maskColorId)) values.Set(maskColorId, Color.White);
        }
    }

    /// <summary>Changes every image that shares this one's material.</summary>
    public Color MaskColor { set => MaskedMaterial.Values.Set(maskColorId, value); }

    // Until a mask or its colour is set, the image keeps the default material so that it can be batched with others.
    Material MaskedMaterial => Material = Material.Alive ?? BlendMaterial(blendType);

    public static void SetSpriteGrey(Graphic image) => image.Grey = true;

    public static void SetSpriteNormal(Graphic image) => image.Grey = false;

    static Material BlendMaterial(BlendType blend)
    {
        bool overlay = blend == BlendType.Overlay;
        ref var material = ref overlay ? ref g4UIOverlayMat : ref g4UIMultiplyMat;
        if (material != null) return material;

        material = new Material(Shader.Find("Q5/UI/Image")!);
        material.Values.Switch("MULTIPLY", !overlay);
        material.Values.Switch("OVERLAY", overlay);
        return material;
    }
}
