namespace Dizi.UI;

/// <summary>Short effects for drawing and merging soldiers.</summary>
public static class BoardEffects
{
    const float EffectSeconds = 5;

    /// <summary>Null when the effect is missing.</summary>
    public static SceneObject? InstantiateEffect(string name, Transform? parent, Vector3 position, Vector3 scale, bool active = true)
    {
        var effect = ResourceMgr.LoadSceneObject($"Assets/q5/Effects/Templates/Map/{name}.template");
        if (effect == null) return null;

        effect.SetParent(parent.Alive?.SceneObject, keepPlace: false);
        effect.Transform.LocalPosition = position;
        effect.Transform.LocalEuler = default;
        effect.Transform.LocalScale = scale;
        effect.Active = active;
        return effect;
    }

    /// <summary>Plays an effect on a cell of the board.</summary>
    public static void PlayOnCell(string name, int posId)
    {
        if (TerrainMgr.I.GetPhalanx(posId) is not { } tile) return;

        var effect = InstantiateEffect(name, null, tile.root.Transform.Position, Vector3.One);
        NTimer.CountDown(EffectSeconds, () => effect.Alive?.Destroy());
    }
}
