namespace GameEngine;

public enum TargetType { TT_None, TT_Point, TT_Object }

/// <summary>What an actor aims at: a point, or characters. The list empties itself once its first one is destroyed.</summary>
public sealed class Target(TargetType type) : AllocatedObject
{
    List<Character> mCharacterList = [];
    Vector3 mPosition, mDirection;

    public TargetType getType() => type;
    public Vector3 getDirection() => mDirection;
    public void setDirection(Vector3 direction) => mDirection = direction;
    public void setPosition(Vector3 position) => mPosition = position;

    public Vector3 getPosition() => type switch
    {
        TargetType.TT_Point => mPosition,
        TargetType.TT_Object => getFirstCharacter()?.getPosition() ?? Vector3.Zero,
        _ => Vector3.Zero,
    };

    public List<Character> getCharacterList()
    {
        if (mCharacterList is [var first, ..] && first.isDestroy()) mCharacterList.Clear();
        return mCharacterList;
    }

    public void setCharacterList(List<Character> list) => mCharacterList = list;
    public Character? getFirstCharacter() => getCharacterList() is [var first, ..] ? first : null;

    public override void destroy()
    {
        mCharacterList.Clear();
        base.destroy();
    }
}
