/*
 * Places an object through a SceneNode and forwards load, unload and update to its representation,
 * if it has one. The getters of position and orientation include the parent node's, while the
 * setters write the node's local values: with a parent at (10, 0, 0), setPosition(1, 0, 0) makes
 * getPosition return (11, 0, 0). ObjectManager calls load first, and update only once mIsLoaded is
 * set.
 */
namespace GameEngine;

public enum TransformSpace { TS_LOCAL, TS_WORLD, TS_PARENT }

/// <summary>An engine object with a position in space and, optionally, a visible representation.</summary>
public class SceneObject : BaseObject
{
    static readonly Vector3 msDirection = Vector3.UnitZ;

    readonly SceneNode node = new();
    protected BaseRepresent? mRepresent;
    protected bool mIsCastShadows;

    public SceneObject(ulong id) : base(id)
    {
        // Must equal the type name under which ObjectManager stores the object, since destroying
        // by getType() looks there.
        mType = SceneObjectFactory.FACTORY_TYPE_NAME;
        mIsAutoDestroy = true;
    }

    public SceneNode getNode() => node;
    public BaseRepresent? getRepresent() => mRepresent;
    public void setRepresent(BaseRepresent? represent) => mRepresent = represent;
    public bool isCastShadows() => mIsCastShadows;

    public virtual Vector3 getPosition() => node.getWorldPosition();
    public void setPosition(Vector3 position) => setPosition(position.X, position.Y, position.Z);
    public virtual void setPosition(float x, float y, float z) => node.setPosition(x, y, z);

    public virtual Vector3 getScale() => node.getScale();
    public virtual void setScale(Vector3 scale) => node.setScale(scale);
    public virtual void setScale(float value) => node.setScale(new Vector3(value));
    public void scale(Vector3 factors) => node.scale(factors);

    public virtual Quaternion getOrientation() => node.getWorldOrientation();
    public virtual void setOrientation(Quaternion q) => node.setOrientation(q);

    public Vector3 getDirection() => Vector3.Transform(msDirection, getOrientation());
    public void setDirection(float x, float y, float z) => setDirection(new Vector3(x, y, z));

    public void setDirection(Vector3 direction)
    {
        // A zero vector has no direction, so the orientation is kept, as when an object looks at
        // its own position.
        if (direction != Vector3.Zero) setOrientation(Quaternion.Facing(direction));
    }

    public virtual void lookAt(Vector3 point) => setDirection(point - getPosition());

    public virtual void lookAt(SceneObject? obj)
    {
        if (obj != null) lookAt(obj.getPosition());
    }

    public virtual void translate(Vector3 d, TransformSpace relativeTo)
    {
        // Only TS_LOCAL turns d with the node: after a quarter turn about Y, (0, 0, 1) moves it by
        // (1, 0, 0). The other two add d unchanged to the local position.
        var move = relativeTo == TransformSpace.TS_LOCAL ? Vector3.Transform(d, node.getOrientation()) : d;
        node.setPosition(node.getPosition() + move);
    }

    public virtual void rotate(Quaternion q, TransformSpace relativeTo) =>
        setOrientation(relativeTo == TransformSpace.TS_LOCAL ? node.getOrientation() * q : q * node.getOrientation());

    public override void load()
    {
        if (mIsLoaded) return;

        mRepresent?.load(sync: false, fade: 0);
        mIsLoaded = true;
    }

    public override void unload()
    {
        if (!mIsLoaded) return;

        mRepresent?.unload(fade: 0);
        mIsLoaded = false;
        mIsDestroy = false;
    }

    public override void update(float timeElapsed) => mRepresent?.update(timeElapsed);

    public override void destroy()
    {
        // Must come before base.destroy(), because unload clears mIsDestroy and base.destroy()
        // sets it.
        unload();
        base.destroy();
    }
}

public sealed class SceneObjectFactory() : Factory(FACTORY_TYPE_NAME, id => new SceneObject(id))
{
    public const string FACTORY_TYPE_NAME = "SceneObject";
}
