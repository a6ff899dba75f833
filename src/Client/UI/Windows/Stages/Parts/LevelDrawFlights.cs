using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root")] internal LevelDrawFlights DrawFlights;
}

/// <summary>The flight of drawn soldiers from the lottery to their cells, or into the bag.</summary>
public sealed class LevelDrawFlights(SceneObject root) : LevelPart(root)
{
    const string Spark = "map_compose_lizi";

    /// <summary>The place of a soldier who goes into the bag, not to a cell of the board.</summary>
    const int Bag = -1;

    const float FlightSeconds = 1;
    const float SparkScale = 80;

    /// <summary>Where the lottery has shown the card.</summary>
    static readonly Vector3 takeOffPlace = new(0, 270, 0);

    [PopupField("Battle/Barracks")] Transform bagButton;
    [PopupField("DrawCardEff")] SceneObject effRoot;

    /// <summary>The places of soldiers that the lottery is still showing.</summary>
    readonly List<int> posIdList = [];

    /// <summary>The sparks on their way, and their places.</summary>
    readonly Dictionary<SceneObject, int> flights = [];

    /// <summary>Hides a drawn soldier on the board until he has flown there.</summary>
    public void Expect(int posId)
    {
        FormationGameData.I.GetMatrixByPosId(posId)?.SetActive(false);
        TerrainMgr.I.RefreshIdleFocus();
        if (!posIdList.Contains(posId)) posIdList.Add(posId);
    }

    /// <summary>Sends off all who are expected. The fight waits for them.</summary>
    public void TakeOff()
    {
        if (posIdList.Count == 0) return;

        posIdList.ForEach(Fly);
        posIdList.Clear();
        Window.SetLockBtnStartGameWar();
    }

    /// <summary>Puts all who are still on their way in place: a hidden screen moves nothing.</summary>
    protected override void OnHidden()
    {
        foreach (int posId in posIdList.Concat(flights.Values)) Reveal(posId);
        foreach (var spark in flights.Keys) spark.Alive?.Destroy();
        posIdList.Clear();
        flights.Clear();
    }

    static void Reveal(int posId)
    {
        if (FormationGameData.I.GetMatrixByPosId(posId) is { isUnLock: true, armyId: not 0 } cell)
            cell.SetActive(true);
        TerrainMgr.I.RefreshIdleFocus();
    }

    void Fly(int posId)
    {
        var spark = BoardEffects.InstantiateEffect(Spark, effRoot.Transform, takeOffPlace, new Vector3(SparkScale));
        if (spark == null)
        {
            D.Error($"missing particle {Spark}");
            Land(posId);
            return;
        }

        flights[spark] = posId;
        spark.GetOrAdd<UIBaseSetOrder>().InitCanvas(effRoot.FindAbove<Canvas>());
        var flight = spark.Get<PlayParabolaAnimation>();
        flight.SetDuration(FlightSeconds);
        if (TerrainMgr.I.GetPhalanx(posId) != null) Bend(flight);

        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsThrow);
        flight.BeginPlay(spark.Transform.Position, GoalOf(posId), onComplete: () =>
        {
            flights.Remove(spark);
            spark.Destroy();
            Land(posId);
            if (flights.Count == 0) Window.Advice.OnDrawnLanded();
        });
    }

    /// <summary>Bends a flight to the board at random, so that the soldiers take different ways.</summary>
    static void Bend(PlayParabolaAnimation flight)
    {
        flight.IsXRandom = true;
        flight.MaxOffsetX = 5;
        flight.OffsetY = 7;
    }

    /// <summary>A cell of the board, or the button of the bag.</summary>
    Vector3 GoalOf(int posId)
    {
        if (TerrainMgr.I.GetPhalanx(posId) is not { } tile) return UIHelper.CenterOf(bagButton);

        var marker = effRoot.Get<RectTransform>("pos");
        marker.AnchoredPosition = UIHelper.WordToScenePoint(effRoot.RectTransform, tile.root.Transform.Position);
        return marker.Position;
    }

    void Land(int posId)
    {
        if (posId == Bag) return;

        BoardEffects.PlayOnCell("map_compose_zhanchang", posId);
        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        Reveal(posId);
        BoardFeedback.Land(posId);
        Window.DrawCard.TryShowMergeSoldierHint();
    }
}
