namespace UI;

/// <summary>
/// Portrait of a fighting troop, with an arc that shows its remaining strength. It is placed on the side facing away from the opponent.
/// </summary>
public sealed class UITroopBattleState : UIWidgetBase
{
    const string Head = "cont_head/sp_head_di";

    const float PortraitDistance = 200;
    const float MoveSeconds = 1;

    /// <summary>Enemies' names have a lighter red, which is readable on the dark plate.</summary>
    const string Mine = "1be145", Foe = "e33535", FoeName = "fb9b9e";

    readonly EntityInfo entityInfo;
    readonly bool isOwn;
    readonly StrengthArc strength;

    [PopupField("cont_head")] RectTransform head;
    [PopupField("sp_arrow")] Image arrow;
    [PopupField(Head + "/sp_head")] Image portrait;
    [PopupField("cont_head/sp_name_di")] SceneObject namePlate;
    [PopupField("cont_head/sp_name_di/lab_name")] Text name;
    [PopupField("cont_head/sp_name_di/lab_num")] Text number;

    /// <summary>Seconds since the portrait appeared.</summary>
    float secondsSinceStart;

    public UITroopBattleState(SceneObject root, EntityInfo entity) : base(root)
    {
        entityInfo = entity;
        isOwn = entity.IsPlayerSelfOwned;
        strength = new StrengthArc(root.Child(Head), isOwn, InitialShareOf(entity));
        SetUp();
    }

    /// <summary>Strength at the start of the fight, as a fraction. Guards may have been weakened in earlier fights.</summary>
    static float InitialShareOf(EntityInfo entity)
    {
        if (entity.NpcTroop is not { } band) return 1;

        int full = TableSet.Current.MonsterPower(band.npcTroopID, band.level);
        return full > 0 ? Math.Clamp((float)band.power / full, 0, 1) : 1;
    }

    /// <summary>Updates the position. Returns false once the troop is neither displayed nor fighting.</summary>
    internal bool Follow(UIFightHead layer, float deltaTime)
    {
        var fighter = RMapEntityManager.I.GetEntity(entityInfo.ID);
        rootObj.Active = fighter != null;
        if (fighter == null) return LMapEntityManager.I.GetFightTroop().ContainsKey(entityInfo.ID);

        // The commands of a selected troop are displayed in the same place as the name.
        namePlate.Active = fighter is not EntityPlayerTroop { IsSelected: true };

        var place = layer.PointOf(fighter.VisualPosition);
        rootObj.RectTransform.AnchoredPosition = place;

        var opponent = RMapEntityManager.I.GetEntity(entityInfo.TargetId());
        MoveAside(opponent == null ? default : place - layer.PointOf(opponent.VisualPosition), deltaTime);
        PointAtFighter(opponent != null);

        strength.Update(deltaTime);
        return true;
    }

    /// <summary>Moves the portrait away from the opponent, so that both portraits are seen.</summary>
    void MoveAside(Vector2 direction, float deltaTime)
    {
        var aside = direction == default ? default : Vector2.Normalize(direction) * PortraitDistance;
        secondsSinceStart += deltaTime;
        head.AnchoredPosition = Vector2.Lerp(head.AnchoredPosition, aside, Math.Min(1, secondsSinceStart / MoveSeconds));
    }

    /// <summary>Places the portrait's arrow on the side facing the troop.</summary>
    void PointAtFighter(bool shown)
    {
        const float portraitHeight = 70, figureHeight = 40, rim = 88;
        arrow.SceneObject.Active = shown;
        var middle = head.AnchoredPosition + new Vector2(0, portraitHeight);
        var direction = Vector2.Normalize(new Vector2(0, figureHeight) - middle);
        arrow.RectTransform.AnchoredPosition = middle + direction * rim;
        arrow.RectTransform.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.X, -direction.Y)));
    }

    void SetUp()
    {
        rootObj.Child($"{Head}/Overlay_self").Active = isOwn;
        rootObj.Child($"{Head}/Overlay_enemy").Active = !isOwn;

        number.Value = "";
        head.AnchoredPosition = default;
        ShowName();
        ShowPortrait();
        rootObj.Child(Head).OnClick(() =>
        {
            if (!RMap.IsPlacing) RMapEntityManager.I.GetEntity(entityInfo.ID)?.OnClick();
        });
    }

    /// <summary>
    /// Shows the owner's name, in green for the player's own troops and in red for those that are fighting the player. Colours the arrow
    /// likewise.
    /// </summary>
    void ShowName()
    {
        string owner = entityInfo.GetOwnerName();
        if (isOwn)
        {
            name.Value = ColorText.FormatColorText(owner, Mine);
            arrow.Color = Color.Parse(Mine);
        }
        else if (entityInfo.IsEnemy())
        {
            name.Value = ColorText.FormatColorText(owner, FoeName);
            arrow.Color = Color.Parse(Foe);
        }
        else
        {
            name.Value = UIHelper.PlainName(owner);
            arrow.Color = Color.White;
        }
    }

    /// <summary>Shows the troop's hero. For a city and its defenders, shows the city's owner; for a giant, the giant itself.</summary>
    void ShowPortrait()
    {
        var city = LMapEntityManager.I.GetEntityInfo(entityInfo.PlayerTroop?.defendCityId ?? 0);
        var heroes = entityInfo.PlayerTroop?.heros ?? entityInfo.NpcTroop?.heros;
        int leader = heroes is [var first, ..] ? first.cfgID : entityInfo.RallyTroop?.GetRallyTroopHeroCfgId() ?? 0;
        bool isGiant = entityInfo.NpcTroop is { Type: not NpcType.Classic };
        if (city == null && !isGiant && CH<CR8Hero>.I(leader) is { } hero)
            portrait.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        else
            UIHelper.SetImage(portrait, (city ?? entityInfo).GetOwnerAvatarDisplayKey(), "PlayerHead");
    }

    [PopupEvent(TEventType.EntityHpMp)]
    void OnEntityHpMp(long id, long maxHp, long left)
    {
        if (id != entityInfo.ID || maxHp <= 0) return;

        // There is no number for monsters, and that of other players' troops is hidden.
        bool isKnown = isOwn || entityInfo.RallyTroop?.ContainsPlayerSelfTroop == true;
        if (entityInfo.NpcTroop == null) number.Value = isKnown ? $"{left}" : "????";

        strength.Hit((float)left / maxHp);
    }
}
