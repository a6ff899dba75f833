namespace Game.Effect;

/// <summary>Marks a place on a model where effects start, end or are attached.</summary>
public sealed class MountPoint : Component
{
    public MountPointEnum mountPointType;

    public enum MountPointEnum
    {
        NONE, HEAD, LEFT_ARM, RIGHT_ARM, LEFT_HAND, RIGHT_HAND, CHEST, LEFT_LGE, RIGHT_LEG, LEFT_FOOT, RIGHT_FOOT, FLOOT,
        LEFT_WEAPON, RIGHT_WEAPON, HUM, AIM_TARGET, EFFECT_1, EFFECT_2, EFFECT_3, EFFECT_4, EFFECT_5, EFFECT_6,
    }

    /// <summary>Returns the first mount point of this type on the object or below it, including inactive ones. Null for NONE.</summary>
    public static Transform? Find(SceneObject? root, MountPointEnum type)
    {
        if (root == null || type == MountPointEnum.NONE) return null;
        if (root.Find<MountPoint>()?.mountPointType == type) return root.Transform;

        foreach (var child in root.Children)
            if (Find(child, type).Alive is { } found) return found;
        return null;
    }
}
