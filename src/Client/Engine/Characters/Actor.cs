namespace GameEngine;

public enum CharacterRelation { CR_Null, CR_Myself, CR_Enemy, CR_Ally, CR_Neutral, CR_Team, CR_Attack, CR_Kill, CR_Lock, CR_Parent, CR_All }

/// <summary>A scene object that can act and be acted on.</summary>
public class Actor(ulong id) : SceneObject(id)
{
    public delegate void OnMessageFunc(Character character, int id, object? data);

    protected readonly List<OnMessageFunc> mMessageFuncs = [];
    Target? target;
    LevelInstance? levelInstance;

    public Target? getTarget() => target;

    public bool setTarget(Target? t)
    {
        target = t;
        return true;
    }

    /// <summary>On a server, each actor has its own level. A client has one level for all.</summary>
    public LevelInstance? getLevelInstance() =>
        Engine.getSingletonPtr().isServer() ? levelInstance : Engine.world.getCurrentLevelInstance();
    public void setLevelInstance(LevelInstance? level) => levelInstance = level;

    /// <summary>Listeners are called in reverse order, the last one added first.</summary>
    public void addMessageFunc(OnMessageFunc func) => mMessageFuncs.Add(func);
    public void removeMessageFunc(OnMessageFunc func) => mMessageFuncs.Remove(func);

    public virtual bool isEnemy(Actor c) => false;

    public CharacterRelation getRelation(Actor? c)
    {
        if (c == null) return CharacterRelation.CR_Null;
        if (c == this) return CharacterRelation.CR_Myself;
        return isEnemy(c) ? CharacterRelation.CR_Enemy : CharacterRelation.CR_Ally;
    }

    public override void destroy()
    {
        levelInstance?.exit(this as Character);
        levelInstance = null;
        target?.destroy();
        target = null;
        mMessageFuncs.Clear();
        base.destroy();
    }
}
