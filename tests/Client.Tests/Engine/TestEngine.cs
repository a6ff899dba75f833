namespace GameEngine.Tests;

static class TestEngine
{
    public const int Gift = 50000;

    public static IWorld GameWorld => Engine.getSingletonPtr().getWorld();

    public static void Run(System.Action test) => Stage.Run(() =>
    {
        var engine = new Engine();
        try
        {
            test();
        }
        finally
        {
            engine.destroy();
        }
    });

    public static void Pass(float seconds)
    {
        for (float end = Clock.RealTime + seconds - .001f; Clock.RealTime < end; Engine.getSingletonPtr().update())
            Stage.Step();
    }

    /// <summary>Creates a player with the properties gift1, gift2 and so on, whose triggers are notified of changes.</summary>
    public static Player NewPlayer(params int[] gifts)
    {
        var player = GameWorld.createPlayer("", "", null)!;
        player.setAttribute(new PlayerAttribute());
        foreach (var (index, value) in gifts.Index())
            player.getAttribute()!.addProperty(Gift + index + 1, $"gift{index + 1}", value);
        return player;
    }

    public static int PropertyNamed(string name, bool isItem, ref DamageRuleType type) => name switch
    {
        "hp" => CharacterAttribute.ID_HP,
        "maxhp" => CharacterAttribute.ID_MaxHP,
        "ap" => CharacterAttribute.ID_AP,
        _ => name.StartsWith("gift") ? Gift + int.Parse(name[4..]) : 0,
    };

    public static List<Condition> Conditions(string text)
    {
        List<ConditionInfo> groups = [];
        RuleSerializer.parsePassiveConditions(CharacterRelation.CR_Myself, text, "", groups, PropertyNamed, "row 7");
        return groups[0].list;
    }
}
