namespace Skeln.Map;

public abstract class GameMessage
{
    public abstract string type { get; }
}

/// <summary>A message whose type is the name of its class.</summary>
public abstract class GameMessageTemplate<T> : GameMessage where T : GameMessageTemplate<T>
{
    public static string staticType => typeof(T).Name;

    public override string type => staticType;
}

/// <summary>An object on the map was moved, rotated or scaled.</summary>
public sealed class GMMapObjectTransformChange : GameMessageTemplate<GMMapObjectTransformChange>
{
    public IMapObjectData data { get; private set; } = null!;
    public int layerID { get; private set; }

    public void Set(IMapObjectData changed, int layer)
    {
        data = changed;
        layerID = layer;
    }
}
