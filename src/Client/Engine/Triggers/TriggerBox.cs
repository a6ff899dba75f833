/*
 * Adds a rotation and a size to the position that an area already has. The three values are set
 * together in setBox, and fromInfo goes through it too, so loading a box also moves a scene object
 * that already exists.
 */
namespace GameEngine;

public sealed class TriggerBoxInfo : TriggerAreaInfo
{
    public Quaternion rotation;
    public Vector3 size;
}

/// <summary>A box-shaped area, which can be rotated.</summary>
public sealed class TriggerBox(ulong id) : TriggerArea(id, TriggerBoxFactory.FACTORY_TYPE_NAME)
{
    Quaternion orientation;
    Vector3 size = Vector3.One;

    public Quaternion getOrientation() => orientation;
    public Vector3 getSize() => size;

    public void setBox(Vector3 pos, Quaternion q, Vector3 size)
    {
        mPosition = pos;
        orientation = q;
        this.size = size;
        // Does nothing while there is no scene object. buildObject places the object itself once
        // it has created it, so the two calls can come in either order.
        placeObject();
    }

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        var own = (TriggerBoxInfo)info;
        // The base call takes over the resource but not the position, so the position has to be
        // passed on here.
        setBox(own.position, own.rotation, own.size);
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        var own = (TriggerBoxInfo)info;
        own.rotation = orientation;
        own.size = size;
    }

    protected override void placeObject()
    {
        base.placeObject();
        mObject?.setOrientation(orientation);
    }
}

public sealed class TriggerBoxFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerBox(id))
{
    public const string FACTORY_TYPE_NAME = "Box";
}
