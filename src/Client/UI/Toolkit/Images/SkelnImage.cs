namespace Skeln.UI;

/// <summary>The image of every window: it can turn grey, or blend with a mask picture.</summary>
[Tag("image")]
public class SkelnImage : Image
{
    public enum BlendType { Multiply, Overlay }

    static readonly ShaderKey MaskId = "_Mask", MaskColorId = "_MaskColor";
    static Material? G4UIMultiplyMat, G4UIOverlayMat;

    public BlendType blendType
    {
        get;
        set
        {
            if (field == value) return;

            bool blends = Material == null || Material == BlendMaterial(field);
            field = value;
            if (blends) Material = BlendMaterial(value);
        }
    }

    /// <summary>Changes every image that shares this one's material.</summary>
    public Picture MaskSprite { set => MaskedMaterial.Values.Set(MaskId, value.Texture); }

    /// <summary>Changes every image that shares this one's material.</summary>
    public Color MaskColor { set => MaskedMaterial.Values.Set(MaskColorId, value); }

    // Multiplying by no mask changes nothing, so an image keeps the default material, and its batch, until it gets one.
    Material MaskedMaterial => Material = Material.Alive ?? BlendMaterial(blendType);

    public static void SetSpriteGrey(Graphic image) => image.Grey = true;

    public static void SetSpriteNormal(Graphic image) => image.Grey = false;

    static Material BlendMaterial(BlendType blend)
    {
        bool overlay = blend == BlendType.Overlay;
        ref var material = ref overlay ? ref G4UIOverlayMat : ref G4UIMultiplyMat;
        if (material != null) return material;

        material = new Material(Shader.Find("Q5/UI/Image")!);
        material.Values.Switch("MULTIPLY", !overlay);
        material.Values.Switch("OVERLAY", overlay);
        return material;
    }
}
