namespace UI;

/// <summary>An item won on the world map, and the location of the fight.</summary>
public sealed class UIBattleWinGetTechFlyData : UIData
{
    public Vector3 pos;
    public int quality, id;
}

/// <summary>Shows an item won in a battle on the map at the location of the battle, then lets it fly to the bag.</summary>
public sealed class BattleWinGetTechFly : UIBase
{
    const string itemPoolKey = "BattleWinGetTechFlyKey";

    [PopupField("Root/Active")] RectTransform activeTran;
    [PopupField("Root/Active/BtnMenu1")] RectTransform defaultTarget;
    [PopupField("Root/Model/ui_add_box_effect1")] SceneObject itemModel;

    public override string assetPath => "BattleWinGetTechFly/UIBattleWinGetTechFly";
    public override int PanelId => 28;
    public override bool SyncLoad => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder => ESortingOrder.FlyRes;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    public void FlyBox(UIBattleWinGetTechFlyData data)
    {
        if (!FlyingObject.IsOnWorldMap) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_ERROR);
        if (IsShow && UIMainPopup.I is not { IsShow: false }) Fly(data);
    }

    protected internal override void OnDataUpdated(object? data) => FlyBox((UIBattleWinGetTechFlyData)data!);

    protected override void OnShown()
    {
        if (InitData is UIBattleWinGetTechFlyData data) FlyBox(data);
    }

    void Fly(UIBattleWinGetTechFlyData data)
    {
        var place = UIUtils.MapWorldToScreenLocalPoint(GameInstance.UICamera, activeTran, data.pos);

        var icon = FlyingObject.Spawn<BattleWinGetTechInfo>(PanelId, itemPoolKey, itemModel, activeTran);
        icon.Show(data.id, data.quality);
        icon.InitHurtInfo(place, FindDestination(), FlyingObject.Recycler(PanelId, itemPoolKey) + (_ => UIObjectFly.BounceBagButton()));
    }

    /// <summary>Position of the bag on the main screen. If the bag isn't visible, uses the position from the template.</summary>
    Vector2 FindDestination()
    {
        if (UIObjectFly.BagOnHud.Alive is { } bag) return activeTran.ToLocal(UIHelper.CenterOf(bag)).XY;

        return defaultTarget.LocalPosition.XY;
    }
}

/// <summary>Icon of the item, with a frame in the colour of its quality and a light behind it.</summary>
public sealed class BattleWinGetTechInfo : FlyingObject
{
    const float Size = 1.1f;
    const float LyingSeconds = 1.5f;
    const float FlyingSeconds = .5f;

    public SceneObject bgImage;
    public Image iconImg, iconQualityImg;

    /// <summary>One light per quality, starting with the lowest.</summary>
    public List<SceneObject> qualityBg = [];

    /// <summary>The item belongs to a location on the world map.</summary>
    protected override bool IsInWrongView => !IsOnWorldMap;

    public void Show(int itemId, int quality)
    {
        UIHelper.SetQualityPaper(iconQualityImg, quality);
        foreach (var (place, light) in qualityBg.Index()) light.Active = place == quality - 1;
        UIHelper.SetImage(iconImg, CH<CItem>.I(itemId)?.StandardIcon ?? "");
    }

    public void InitHurtInfo(Vector2 place, Vector2 goal, Action<SceneObject>? action)
    {
        Put(place, Size);
        Live(Animate(), action);

        IEnumerator Animate()
        {
            yield return Wait.Seconds(LyingSeconds);
            ScaleTo(Size / 2, FlyingSeconds);
            yield return MoveTo(goal, FlyingSeconds);
        }
    }
}
