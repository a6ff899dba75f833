using Dizi.Game.Sprite;
using Dizi.Game.Utils;
using Dizi.UIComponent;
using static Dizi.Game.Sprite.SpriteConfig;
using static Dizi.Game.State.SoliderPrewarBehaviorEnum;

namespace Dizi.UI;

/// <summary>
/// Tooltip for the soldier below a resting mouse or a held finger, on the board, in the camp or among the enemies. Since enemies can't be
/// moved, clicking one shows it, too. The card ignores clicks and disappears with the next movement.
/// </summary>
public sealed class SoldierCard(SceneObject root) : UIWidgetBase(root)
{
    const float HoverDelay = .6f;

    /// <summary>How far the mouse may move and still count as resting, in pixels.</summary>
    const float MaxHoverMovement = 4;

    /// <summary>Distances of the card from the pointer and from the sides of the screen, in UI units.</summary>
    const float Above = 90, Below = 70, Rim = 16;

    /// <summary>Height above the centre of the screen, in UI units. If the pointer is higher, the card is placed below it.</summary>
    const float Highest = 280;

    [PopupField("Who/Kind")] Text kind;
    [PopupField("Who/Level")] Text level;
    [PopupField("About")] Text about;
    [PopupField("Figures/Health/Figure")] Text health;
    [PopupField("Figures/Blow/Figure")] Text blow;
    [PopupField("Reach/Words")] Text reach;
    [PopupField("First/Words")] Text first;
    [PopupField("Best")] SceneObject best;
    [PopupField("Worst")] SceneObject worst;

    readonly List<SceneObject> hits = [];
    Vector2 pointer;
    float hoverTime;
    bool isPressed;

    /// <summary>Whether the card may appear once the pointer has rested long enough.</summary>
    bool canShow;

    /// <summary>Called every frame while the player is looking at the soldiers before a fight.</summary>
    public void Follow(float seconds)
    {
        bool wasPressed = isPressed;
        isPressed = !Input.Touches.IsEmpty;
        bool hasPressChanged = isPressed != wasPressed;
        bool hasMoved = isPressed ? UIInput.IsDrag(pointer, Input.Pointer) : Vector2.Distance(pointer, Input.Pointer) > MaxHoverMovement;

        if (hasPressChanged || hasMoved || Input.Wheel != 0)
            StartHover(hasPressChanged);
        else if (canShow)
            Rest(seconds);
    }

    /// <summary>Hides the card, and doesn't show it again while the pointer rests.</summary>
    public void Wait()
    {
        isPressed = !Input.Touches.IsEmpty;
        pointer = Input.Pointer;
        canShow = false;
        Hide();
    }

    void StartHover(bool hasPressChanged)
    {
        bool isClick = hasPressChanged && !isPressed && canShow;

        // Wait for a new press, or for the mouse to move without a button pressed. Neither a drag nor its end shows the card.
        canShow = hasPressChanged ? isPressed : !isPressed;
        pointer = Input.Pointer;
        hoverTime = 0;
        Hide();
        if (isClick && GetHoveredSoldier() is { } clicked && !clicked.SourcePlayerArmyData.IsFromSelf())
            Show(clicked);
    }

    void Rest(float seconds)
    {
        hoverTime += seconds;
        if (hoverTime < HoverDelay) return;

        // Keep checking, since a key may have merged the soldier or closed the camp.
        hoverTime = 0;
        if (GetHoveredSoldier() is { } soldier)
            Show(soldier);
        else
            Wait();
    }

    void Hide() => rootObj.Active = false;

    /// <summary>Returns the soldier below the pointer; null if there is none.</summary>
    SpriteData? GetHoveredSoldier()
    {
        UIInput.FindHits(pointer, hits);
        if (hits is [var top, ..])
            return top.FindAbove<UIDrag>() is { ArmyId: > 0 } card ? DataOf(card.Id, card.ArmyId, PlayerArmyData.SelfPlayer) : null;

        if (InputMgr.I.SynthesisCtrl.ActiveCell is { } cell) return DataOf(cell.id, cell.armyId, cell.Owner);

        var enemy = LayerUtils.GetSceneObjectByRaycast(GameInstance.MainCamera!, pointer, LayerUtils.CLICK_SPRITE_RAY_LAYER);
        if (enemy == null) return null;

        return SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.FirstOrDefault(unit => unit.sceneObject.Contains(enemy))?.Data;
    }

    static SpriteData? DataOf(long id, int armyId, IPlayerArmyData owner) =>
        CH<CArmy>.I(armyId) is { } row ? UnitBuilder.Soldier(id, row, owner) : null;

    void Show(SpriteData soldier)
    {
        var row = soldier.ArmyTable;
        var owner = soldier.SourcePlayerArmyData;
        var hero = soldier.IsHero ? owner.GetHeroById(soldier.HeroID) : null;
        kind.Value = hero?.Name ?? LocalizationMgr.Get(row.Name) + (row.ArmyCount > 1 ? $" x{row.ArmyCount}" : "");
        level.Value = LocalizationMgr.Format("ui_soldier_text_level", hero?.Level ?? row.Quality);
        about.Value = LocalizationMgr.Get(row.Desc);
        reach.Value = LocalizationMgr.Get(row.IsRanged ? "Soldier_card_far" : "Soldier_card_near");
        first.Value = LocalizationMgr.Get(FirstTarget(row.BeginTarget));

        // The result of a merge only matters for the player's own soldiers.
        bool canMerge = owner.IsFromSelf() && hero == null;
        ShowStats(soldier, canMerge ? DataOf(row.Id + 1, row.Id + 1, owner) : null);

        var match = CH<CArmyMatch>.I(row.ArmyType);
        ShowKinds(best, match?.Best);
        ShowKinds(worst, match?.Worst);

        // Hide the label with the soldier's name, which the card contains and would partly cover.
        if (InputMgr.I.SynthesisCtrl is { IsActorDraging: false } board) board.OperateBag?.OnHovered(null);
        Place();
    }

    /// <param name="merged">The result of merging two of them; null if it isn't shown.</param>
    void ShowStats(SpriteData soldier, SpriteData? merged)
    {
        health.Value = Figure(SPRITE_MAX_HP);
        blow.Value = Figure(SPRITE_ATK);

        string Figure(int attribute)
        {
            string now = ResourceUtils.GetResourceShowStr(soldier.GetAttribute(attribute));
            if (merged == null) return now;

            string then = ResourceUtils.GetResourceShowStr(merged.GetAttribute(attribute));
            return $"{now} {UIHelper.Colored($"→ {then}", "good")}";
        }
    }

    static string FirstTarget(int opening) => (Game.State.SoliderPrewarBehaviorEnum)opening switch
    {
        BEHAVIOR_FRONT_NEAREST or BEHAVIOR_FRONT_FRONT or BEHAVIOR_FRONT_FRONT_POINT => "Soldier_card_first_front",
        BEHAVIOR_FRONT_MIDDLE => "Soldier_card_first_middle",
        BEHAVIOR_FRONT_MIDDLE_OUTSIDE => "Soldier_card_first_flank",
        BEHAVIOR_BACK_FARTHEST or BEHAVIOR_FRONT_BACK or BEHAVIOR_FRONT_BACK_VERTEX => "Soldier_card_first_back",
        _ => "Soldier_card_first_nearest",
    };

    static void ShowKinds(SceneObject line, List<int>? cards)
    {
        line.Active = cards is [_, ..];
        if (!line.Active) return;

        line.Get<Text>("Words").Value = string.Join(
            LocalizationMgr.Get("Soldier_card_and"), cards!.Select(card => LocalizationMgr.Get(CH<CArmy>.I(card)?.Name ?? "")));
    }

    /// <summary>Places the card above the soldier, or below if the soldier is near the top of the screen.</summary>
    void Place()
    {
        var rect = rootObj.RectTransform;
        var screen = rootObj.Parent!.RectTransform;
        var room = screen.Rect;
        screen.ScreenToLocal(pointer, rootObj.FindAbove<Canvas>()!.EventCamera, out var place);
        place -= room.Center;
        bool isHigh = place.Y > Highest;
        float side = room.Width / 2 - rect.Rect.Width / 2 - Rim;
        rect.Pivot = new(.5f, isHigh ? 1 : 0);
        rect.AnchoredPosition = new(Math.Clamp(place.X, -side, side), place.Y + (isHigh ? -Below : Above));
        rootObj.Active = true;
    }
}
