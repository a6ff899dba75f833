using Dizi.Game.Utils;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/BattleIn/Layout/Spawn")] internal LevelReinforcements Reinforcements;
}

/// <summary>
/// Reinforcements, whose charges refill during a fight. The card calls a soldier to the flag. Clicking the field moves the flag there
/// first.
/// </summary>
public sealed class LevelReinforcements(SceneObject root) : LevelPart(root)
{
    const int SpawnRow = 3;
    const float RaycastDistance = 100;

    [PopupField("Image")] Image spawnPicture;
    [PopupField("Image/Grey")] SceneObject spawnCardGrey;
    [PopupField("Mask")] Image spawnCDMask;
    [PopupField("iconBg")] Image spawnCardBg;
    [PopupField("num/text")] Text spawnCardNumText;
    [PopupField("num/x")] Text spawnCardNumXText;

    readonly List<SceneObject> hits = [];

    // Values from the table.
    int soldierKind;
    int chargeSeconds;
    int maxCharges;

    /// <summary>The soldier of that kind that is available at the castle's level.</summary>
    int soldierId;

    int charges;

    /// <summary>Seconds counted towards the next charge.</summary>
    float timeSinceCharge;

    /// <summary>Position at which the current press started.</summary>
    Vector2? pressPosition;

    public bool HasCharge => charges > 0;

    /// <summary>Number of soldiers called in this fight.</summary>
    public int CalledCount { get; private set; }

    /// <summary>
    /// Restarts the wait for the next charge in a new fight, and updates the soldier for the castle's level. Keeps existing charges.
    /// </summary>
    public void StartSpawnCoolDown()
    {
        SelectSoldier();
        timeSinceCharge = 0;
        CalledCount = 0;
        ShowCharges();
    }

    /// <summary>Calls a soldier to the flag, if there is a charge.</summary>
    /// <param name="place">Where to move the flag first, even without a charge. If null, it stays where it is.</param>
    public void TrySpawn(Vector3? place = null)
    {
        if (!Battle.IsFighting || !MenuOepnUtils.IsPassFirstGameLevel) return;

        Window.BattleGuides.OnSpawn(place != null);
        GameLevelMgr.I.playerArmy.SetSpawnFlag(show: true, place);
        if (!HasCharge) return;

        GameLevelMgr.I.playerArmy.SpawnRuntimeSolider(soldierId);
        charges--;
        CalledCount++;
        ShowCharges();
    }

    public void SpawnAt(Vector2 pointer)
    {
        if (!Physics.Cast(GameInstance.MainCamera!.RayAt(pointer), out var hit, RaycastDistance, LayerUtils.LAYER_MASK_BATTLE_AREA))
            return;

        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        TrySpawn(hit.Point + Vector3.UnitY);
    }

    public override void OnPreparing()
    {
        rootObj.Active = MenuOepnUtils.IsPassFirstGameLevel;
        InitSpawnLogic();
    }

    public override void OnFightUpdate(float deltaTime)
    {
        UpdateSpawnCoolDown(deltaTime);
        HandleFieldTaps();
    }

    /// <summary>Discards the press, since the finger may be lifted during the pause.</summary>
    public override void OnPause() => pressPosition = null;

    protected override void OnLoad() => spawnPicture.SceneObject.OnEachClick(() => TrySpawn());

    protected override void OnHidden() => pressPosition = null;

    void InitSpawnLogic()
    {
        if (CH<CR8Config>.I(SpawnRow)?.Array is [var kind, var seconds, var max, var start])
        {
            soldierKind = kind;
            chargeSeconds = seconds;
            maxCharges = max;
            charges = start;
        }
        else
        {
            D.Error("召唤增员配置异常");
        }
    }

    void SelectSoldier()
    {
        int star = TableSet.Current.ArmyLevel(soldierKind, LPlayer.I.GetMainCityLevel())?.SoldierStar ?? 1;
        soldierId = soldierKind * CArmy.IdsPerKind + star;
        if (CH<CArmy>.I(soldierId) is { } army)
            UICmpTools.SetSoldierIconImg(spawnPicture, army.Icon);
        else
            D.Error($"召唤增员Army配置ID未找到 armyId={soldierId}");
    }

    void UpdateSpawnCoolDown(float deltaTime)
    {
        if (charges >= maxCharges) return;

        timeSinceCharge += deltaTime;
        if (timeSinceCharge >= chargeSeconds)
        {
            timeSinceCharge -= chargeSeconds;
            charges++;
            ShowCharges();
        }

        ShowRecharge();
    }

    void ShowCharges()
    {
        spawnCardNumText.Value = $"{charges}";
        ShortageColor.Show(spawnCardNumText, !HasCharge);
        ShortageColor.Show(spawnCardNumXText, !HasCharge);
        spawnCardGrey.Active = !HasCharge;
        spawnCardBg.Enabled = HasCharge;
        ShowRecharge();
    }

    void ShowRecharge() => spawnCDMask.Fill = charges >= maxCharges ? 0 : 1 - timeSinceCharge / chargeSeconds;

    void HandleFieldTaps()
    {
        if (Input.PointerDown) pressPosition = Input.Pointer;
        if (!Input.PointerUp || pressPosition is not { } start) return;

        pressPosition = null;
        TouchSpawnHandler(start, Input.Pointer);
    }

    void TouchSpawnHandler(Vector2 start, Vector2 end)
    {
        if (!MenuOepnUtils.IsPassFirstGameLevel || UIGuid.HaveWakeGuid() || UIInput.IsDrag(start, end))
            return;

        UIInput.FindHits(end, hits);
        if (hits.Count == 0) SpawnAt(end);
    }
}
