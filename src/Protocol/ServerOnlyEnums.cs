using cspb;
using ProtoBuf;

// These enumerations aren't used by any field, and only the servers know their values. They are defined here because a schema doesn't allow
// enumerations without values.
namespace cspb
{
    public enum LoginAction;
    public enum BuildingType;
    public enum UnitState;
    public enum PathCoordType;
    public enum CollisionAction;
    public enum IconType;
    public enum HeroLineUpStatus;
    public enum TankState;
    public enum TankFilledState;
    public enum ConvoyType;
    public enum ActvUpdateOp;
    public enum ActvcExchangeState;
    public enum ShopCategory;
    public enum PropSource;
    public enum ChestStatus;
    public enum MsgPushType;
    public enum RandomSoliderType;
}

public static partial class Hotload_def
{
    static partial void RegisterHandWritten()
    {
        Type[] types =
        [
            typeof(LoginAction), typeof(BuildingType), typeof(UnitState), typeof(PathCoordType), typeof(CollisionAction),
            typeof(IconType), typeof(HeroLineUpStatus), typeof(TankState), typeof(TankFilledState), typeof(ConvoyType),
            typeof(ActvUpdateOp), typeof(ActvcExchangeState), typeof(ShopCategory), typeof(PropSource), typeof(ChestStatus),
            typeof(MsgPushType), typeof(RandomSoliderType),
        ];
        foreach (var type in types) PType.RegisterType(type.FullName!, type, gen: null);
    }
}
