using G4;

namespace Skeln.Act.Test;

/// <summary>
/// Test scene for act sets and timelines: two troops without a map or server. N and B play the next and the previous one, the space bar
/// repeats the current one, and F makes the left troop attack. Clicking a troop makes one kind of its soldiers attack the same kind of the
/// other troop; each click uses the next kind.
/// </summary>
public sealed class BattleTestManager : Component
{
    const string Attacker = "1";
    const string Defender = "2";
    const string Timelines = "Assets/Res/Combat/Data/";
    const string TimelineSet = "SkillTestTimeline";
    const int Hero = 1005001;

    static readonly int[] soldiers = [10001, 20001, 30001, 40001];

    /// <summary>Arguments that a fight passes to its act sets: the attacker, the target, and the times.</summary>
    static readonly Dictionary<string, string> blow = new()
    {
        ["source"] = Attacker, ["target"] = Defender, ["strike"] = ".2", ["flight"] = ".6", ["hit"] = ".8",
    };

    /// <summary>Shows the name of the act set or timeline.</summary>
    public Text title;

    readonly List<Troop> troops = [];

    /// <summary>The soldier kind that attacked last, from 1; 0 if none has yet.</summary>
    int lastKind;

    /// <summary>The names of act sets, then the paths of timelines.</summary>
    string[] choices = [];

    int chosen;

    /// <summary>Whether the test scene is running, so that a <see cref="TroopController"/> can add actors to it.</summary>
    public static bool active { get; private set; }

    public static Camera? battleCamera { get; private set; }

    public static void Init()
    {
        ActorMgr.Init();
        EffectMgr.Init();
        TrackMgr.Init("Assets/Res/Track/track_assets.asset");
        ActMgr.Init("Assets/Res/Combat/Data/ActFilter.asset", static (_, _, _) => { });
        ActMgr.Add(new()
        {
            Name = TimelineSet,
            AllActData = [new() { type = nameof(ActActSetTimeline), RawProperties = "asset_name=#AssetName" }],
        });
    }

    /// <param name="assetId">Name of the timeline's file, without its extension.</param>
    public static void PlayTimeline(string assetId)
    {
        Dictionary<string, string> args = new(blow) { ["AssetName"] = assetId };
        ActMgr.StartActSet(TimelineSet, SCommon.GetUniqueName("SkillTest_"), args);
    }

    public static void PlayActSet(string name, IReadOnlyDictionary<string, string> args) =>
        ActMgr.StartActSet(name, SCommon.GetUniqueName("ActSet_"), args);

    protected override void OnCreate()
    {
        active = true;
        battleCamera = Camera.Main;
        Init();
    }

    protected override void OnStart()
    {
        AddTroop(Attacker, "mine", Vector3.UnitX, dragonLevel: 1);
        AddTroop(Defender, "foe", -Vector3.UnitX, dragonLevel: 2);
        choices = [.. ActMgr.AllActSetNames.Where(name => name != TimelineSet), .. Content.Files(Timelines).Where(IsTimeline)];
        Play(0);
    }

    protected override void OnUpdate()
    {
        switch (Input.Typed.ToLowerInvariant())
        {
            case "n": Play(chosen + 1); break;
            case "b": Play(chosen - 1); break;
            case " ": Play(chosen); break;
            case "f": troops[0].Attack(long.Parse(Defender), PositionOf(Defender) - PositionOf(Attacker)); break;
        }

        ActMgr.Update(Clock.Delta);
        foreach (var troop in troops) troop.Update(Clock.Delta);
    }

    protected override void OnDisable() => active = false;

    static Vector3 PositionOf(string side) => ActorMgr.GetActor(side)!.Position;

    static bool IsTimeline(string path) => ResourceMgr.LoadResource<SkillTimeline>(path) != null;

    void AddTroop(string side, string materialName, Vector3 direction, int dragonLevel)
    {
        var troop = new Troop(long.Parse(side), ActorMgr.GetActor(side)!.FindInModel("Figures")!);
        troop.CreateTroop(Hero, soldiers, materialName, dragonLevel);
        troop.Face(direction, marches: false);
        troop.Appear(oneByOne: false);
        troops.Add(troop);
        ActorMgr.GetActor(side)!.AddListener(EventTriggerType.Click, (_, _) => AttackWithNextKind(troop));
    }

    void AttackWithNextKind(Troop troop)
    {
        lastKind = lastKind % soldiers.Length + 1;
        troop.Attack(lastKind, troops.First(other => other != troop), lastKind);
    }

    /// <summary>Plays the choice with that index. The first follows the last.</summary>
    void Play(int number)
    {
        chosen = (number + choices.Length) % choices.Length;
        title.Value = Path.GetFileNameWithoutExtension(choices[chosen]);
        if (choices[chosen].StartsWith(Timelines))
            PlayTimeline(title.Value);
        else
            PlayActSet(title.Value, blow);
    }
}
