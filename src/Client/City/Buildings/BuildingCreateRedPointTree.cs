using G4;

namespace Logic;

public sealed class BuildingCreateRedPointTree : RedPointConfig
{
    public static readonly RedPointDesc Root = new("Root");
    public static readonly RedPointDesc Economy = new("Economy", Root);
    public static readonly RedPointDesc Military = new("Military", Root);
    public static readonly RedPointDesc Decoration = new("Decoration", Root);

    public IReadOnlyList<RedPointDesc> TreeConfig { get; } = [Root, Economy, Military, Decoration];
}
