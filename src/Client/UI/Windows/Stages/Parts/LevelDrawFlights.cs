using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root")] internal LevelDrawFlights DrawFlights;
}

/// <summary>Animates drawn soldiers, which fly from the lottery to their cells or to the bag.</summary>
public sealed class LevelDrawFlights(SceneObject root) : LevelPart(root)
{
    const string Spark = "map_compose_lizi";

    /// <summary>Target for a soldier who goes to the bag instead of a cell on the board.</summary>
    const int Bag = -1;

    const float FlightSeconds = 1;
    const float SparkScale = 80;

    /// <summary>Position at which the lottery has shown the card.</summary>
    static readonly Vector3 takeOffPosition = new(0, 270, 0);

    [PopupField("Battle/Barracks")] Transform bagButton;
    [PopupField("DrawCardEff")] SceneObject effRoot;

    /// <summary>Targets of the flights that haven't started.</summary>
    readonly List<int> posIdList = [];

    /// <summary>The flying sparks and their targets.</summary>
    readonly Dictionary<SceneObject, int> flights = [];

    /// <summary>Hides a drawn soldier on the board until they have flown there.</summary>
    public void QueueFlight(int posId)
    {
        FormationGameData.I.GetMatrixByPosId(posId)?.SetActive(false);
        TerrainMgr.I.RefreshIdleFocus();
        if (!posIdList.Contains(posId)) posIdList.Add(posId);
    }

    /// <summary>Starts the flights of all drawn soldiers. The fight can't start until they have landed.</summary>
    public void StartFlights()
    {
        if (posIdList.Count == 0) return;

        posIdList.ForEach(Fly);
        posIdList.Clear();
        Window.SetLockBtnStartGameWar();
    }

    /// <summary>Shows all drawn soldiers in their cells immediately.</summary>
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
        var spark = BoardEffects.InstantiateEffect(Spark, effRoot.Transform, takeOffPosition, new Vector3(SparkScale));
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
        if (TerrainMgr.I.GetPhalanx(posId) != null) CurveFlight(flight);

        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsThrow);
        flight.BeginPlay(spark.Transform.Position, DestinationOf(posId), onComplete: () =>
        {
            flights.Remove(spark);
            spark.Destroy();
            Land(posId);
            if (flights.Count == 0) Window.Advice.OnDrawnLanded();
        });
    }

    /// <summary>Randomly curves a flight to the board, so that the soldiers take different paths.</summary>
    static void CurveFlight(PlayParabolaAnimation flight)
    {
        flight.IsXRandom = true;
        flight.MaxOffsetX = 5;
        flight.OffsetY = 7;
    }

    /// <summary>Position of a cell on the board, or of the bag's button.</summary>
    Vector3 DestinationOf(int posId)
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
