/*
 * Adds a radius to an area's position. setSphere stores both and moves the scene object if there
 * is one, and fromInfo ends in the same call, so loading and direct changes have the same effect.
 */
namespace GameEngine;

public sealed class TriggerSphereInfo : TriggerAreaInfo
{
    public float radius;
}

/// <summary>A spherical area.</summary>
public sealed class TriggerSphere(ulong id) : TriggerArea(id, TriggerSphereFactory.FACTORY_TYPE_NAME)
{
    float radius = 1;

    public float getRadius() => radius;

    public void setSphere(Vector3 pos, float r)
    {
        mPosition = pos;
        radius = r;
        placeObject();
    }

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        var own = (TriggerSphereInfo)info;
        // The base call has restored only the resource, so the position is read here.
        setSphere(own.position, own.radius);
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        ((TriggerSphereInfo)info).radius = radius;
    }
}

public sealed class TriggerSphereFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerSphere(id))
{
    public const string FACTORY_TYPE_NAME = "Sphere";
}
