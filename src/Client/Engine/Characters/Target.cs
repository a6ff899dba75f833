/*
 * Describes what an actor aims at, with a type that is fixed on creation and decides where the
 * position comes from. Reads of the characters go through getCharacterList, which first drops an
 * outdated list.
 */
namespace GameEngine;

public enum TargetType { TT_None, TT_Point, TT_Object }

/// <summary>An actor's target: a point or a list of characters. The list is cleared once its first character is destroyed.</summary>
public sealed class Target(TargetType type) : AllocatedObject
{
    List<Character> characterList = [];
    Vector3 position, direction;

    public TargetType getType() => type;
    public Vector3 getDirection() => direction;
    public void setDirection(Vector3 direction) => this.direction = direction;
    public void setPosition(Vector3 position) => this.position = position;

    /// <summary>
    /// An object target follows its first character, so the result moves with it. Without a
    /// character it is zero, and a position that was set is ignored.
    /// </summary>
    public Vector3 getPosition() => type switch
    {
        TargetType.TT_Point => position,
        TargetType.TT_Object => getFirstCharacter()?.getPosition() ?? Vector3.Zero,
        _ => Vector3.Zero,
    };

    public List<Character> getCharacterList()
    {
        // Only the first character is tested; later ones may be destroyed and still be in the
        // list.
        if (characterList is [var first, ..] && first.isDestroy()) characterList.Clear();
        return characterList;
    }

    /// <summary>
    /// Keeps the given list itself, so clearing it here also empties it for the caller.
    /// </summary>
    public void setCharacterList(List<Character> list) => characterList = list;
    public Character? getFirstCharacter() => getCharacterList() is [var first, ..] ? first : null;

    public override void destroy()
    {
        characterList.Clear();
        base.destroy();
    }
}
