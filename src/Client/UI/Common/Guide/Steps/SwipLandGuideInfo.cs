namespace Guide;

/// <summary>Demonstrates a drag from one cell of the board to another, and allows no other drag.</summary>
public sealed class SwipLandGuideInfo(CR8Guide row) : GuideBase_Q5(row)
{
    const float ReplaySeconds = 1;

    (Vector3 From, Vector3 To)? lands;
    NTimer.Timer? timer;

    public override GuideTypeEnum GuideType => GuideTypeEnum.SwipUIGuide;

    public override void StartGuide()
    {
        base.StartGuide();
        AutoMergeGameData.I.IsUseMerge = true;
        lands = FindLands();
        if (IsShowFinger && lands != null)
        {
            RePlay();
            NTimer.TickNoPool(ref timer, NTimer.INF, ReplaySeconds, RePlay);
        }

        GuideHelper.SetArrowTransform(Meta.Id, _attachList.FirstOrDefault());
    }

    public override void EndGuide()
    {
        AutoMergeGameData.I.IsUseMerge = false;
        base.EndGuide();
    }

    /// <summary>If the step hasn't found its cells, it allows every drag.</summary>
    public override bool ConditionOK(object? drop, object? pick) =>
        lands is not var (from, to) || (IsAt(drop, to) && IsAt(pick, from));

    public override void Dispose() => NTimer.SafeDestroy(ref timer);

    static bool IsAt(object? place, Vector3 land) => place is Vector3 point && Vector3.DistanceSquared(point, land) < 1e-10f;

    (Vector3, Vector3)? FindLands()
    {
        if (ObjectPath.Count < 2)
        {
            D.Error($"ObjectPath.count < 2 {Meta.Id}");
            return null;
        }

        var from = PositionOf(ObjectPath[0]);
        var to = PositionOf(ObjectPath[1]);
        return from == null || to == null ? null : (from.Value, to.Value);
    }

    static Vector3? PositionOf(string path)
    {
        var land = Scenes.Find(path);
        if (land == null) D.Error($"找不到{path}");
        return land.Alive?.Transform.Position;
    }

    void RePlay()
    {
        var finger = Overlay.FingerCachedTran;
        Tween.KillAll(finger);
        finger.LocalPosition = Over(lands!.Value.From);
        Tween.MoveLocal(finger, Over(lands.Value.To), Meta.PlaySpace);

        Vector3 Over(Vector3 land) => UIHelper.WordToScenePoint(Overlay.Root.RectTransform, land).AsVector3() + _fingerOffset;
    }
}
