using G4;

namespace Skeln.Act.Test;

/// <summary>
/// A test stage for those who make act sets: two troops without a map or a server. N and B go to the next set and back to the one before,
/// the space bar plays it once more, and F lets the left troop fight. A click on a troop lets one kind of its soldiers strike the same kind
/// of the other troop; the kinds take turns.
/// </summary>
public sealed class BattleTestManager : Component
{
    const string Attacker = "1";
    const string Defender = "2";
    const string Timelines = "Assets/Res/Combat/Data/";
    const string TimelineSet = "SkillTestTimeline";
    const int Hero = 1005001;

    static readonly int[] soldiers = [10001, 20001, 30001, 40001];

    /// <summary>What a fight tells its act sets: who strikes whom, and when.</summary>
    static readonly Dictionary<string, string> blow = new()
    {
        ["source"] = Attacker, ["target"] = Defender, ["strike"] = ".2", ["flight"] = ".6", ["hit"] = ".8",
    };

    /// <summary>Says what is being played.</summary>
    public Text title;

    readonly List<Troop> troops = [];

    /// <summary>The kind of soldiers that has struck last, from 1; 0 before.</summary>
    int lastKind;

    /// <summary>The names of act sets, then the paths of timelines.</summary>
    string[] choices = [];

    int chosen;

    /// <summary>The test stage is there, so a <see cref="TroopController"/> may add to it.</summary>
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

    /// <param name="assetId">The timeline's file.</param>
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
            case "f": troops[0].Attack(long.Parse(Defender), PlaceOf(Defender) - PlaceOf(Attacker)); break;
        }

        ActMgr.Update(Clock.Delta);
        foreach (var troop in troops) troop.Update(Clock.Delta);
    }

    protected override void OnDisable() => active = false;

    static Vector3 PlaceOf(string side) => ActorMgr.GetActor(side)!.Position;

    static bool IsTimeline(string path) => ResourceMgr.LoadResource<SkillTimeline>(path) != null;

    void AddTroop(string side, string cloth, Vector3 direction, int dragonLevel)
    {
        var troop = new Troop(long.Parse(side), ActorMgr.GetActor(side)!.FindInModel("Figures")!);
        troop.CreateTroop(Hero, soldiers, cloth, dragonLevel);
        troop.Face(direction, marches: false);
        troop.Appear(oneByOne: false);
        troops.Add(troop);
        ActorMgr.GetActor(side)!.AddListener(EventTriggerType.Click, (_, _) => StrikeWithNextKind(troop));
    }

    void StrikeWithNextKind(Troop troop)
    {
        lastKind = lastKind % soldiers.Length + 1;
        troop.Attack(lastKind, troops.First(other => other != troop), lastKind);
    }

    /// <summary>The first one follows the last.</summary>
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
