using Game.Level;

namespace UI;

/// <summary>One side of a rally. Clicking its coordinates goes there.</summary>
public sealed class SidePanel(SceneObject root) : UIWidgetBase(root)
{
    const int RelayPicture = 15111011, RocketPicture = 15111006;

    [PopupField("Name")] Text nameText;
    [PopupField("LvTxt")] Text levelText;
    [PopupField("Head/Icon")] Image avatarImage;
    [PopupField("ButtonPos")] Text coordinateText;

    Vector3 targetPosition;

    public void ShowLeader(Rally rally)
    {
        ShowPerson(rally.LeaderAvatarCfgId, rally.unionNickName, rally.LeaderName ?? "");
        ShowLevel(rally.playerCity?.cityLevel ?? 0);
        ShowPlace(rally.RallyPosition);
    }

    /// <summary>Shows the rally's target. For an NPC city, this only hides the level.</summary>
    public void ShowTarget(Rally rally)
    {
        ShowLevel(0);
        if (rally.playerCity is { } city)
        {
            ShowPerson(city.avatarCfgID, city.unionNickName, city.name);
            ShowPlace(city.coord.WorldPosition);
        }
        else if (rally.npcCity != null)
        {
            return;
        }
        else if (rally.npcGather is { } gather)
        {
            ShowPoint(gather);
        }
        else if (rally.convoy is { } convoy)
        {
            ShowConvoy(convoy.CfgID, convoy.owner);
            ShowPlace(convoy.coord.WorldPosition);
        }
        else if (rally.relay is { } relay)
        {
            ShowIconAndName(RelayPicture, "MAP_relay_name");
            ShowPlace(relay.coord.WorldPosition);
        }
        else if (rally.rocketBase is { } rocket)
        {
            ShowIconAndName(RocketPicture, "MAP_rocket_base_name");
            ShowPlace(rocket.coord.WorldPosition);
        }
        else if (rally.bonusTank is { } tank)
        {
            ShowPlace(tank.coord.WorldPosition);
        }
        else if (rally.TargetDetail is { } target)
        {
            ShowDefender(RallyTarget.Of(rally), target.NpcTroop);
            ShowPlace(target.CurrentPosition);
        }
    }

    protected override void OnInit() => coordinateText.SceneObject.OnClick(GoToTarget);

    void ShowPerson(int avatar, string alliance, string name)
    {
        UIHelper.SetImage(avatarImage, CH<CPlayerAvatar>.I(avatar)?.DisplayKey ?? ConfigID.DEFAULT_HEADDK, "PlayerHead");
        nameText.Value = string.IsNullOrEmpty(alliance) ? name : $"[{alliance}] {name}";
    }

    void ShowPoint(RallyNPCGatherTarget gather)
    {
        var row = CH<CNpcGather>.I(gather.NPCfgID);
        ShowIconAndName(row?.DisplayKey ?? 0, row?.LcName.Txt ?? "");
        ShowLevel(gather.NPCfgID == ConfigID.NpcGatherSatellite ? 0 : row?.Lvl ?? 0);
        ShowPlace(gather.coord.WorldPosition);
    }

    void ShowConvoy(int rowId, OwnerInfo? owner)
    {
        var row = CH<CSpecialTroop>.I(rowId);
        ShowIconAndName(row?.DisplayKey ?? 0, row?.LcName.Txt ?? "");
        string tag = string.IsNullOrEmpty(owner?.unionNickName) ? "Abandoned" : owner.unionNickName;
        nameText.Value = $"[{tag}] {nameText.Value}";
    }

    void ShowDefender(RallyTarget target, NpcTroopInfo? monsters)
    {
        nameText.Value = target.Name;
        ShowLevel(target.Level);
        if (CH<CR8NpcTroopClass>.I(monsters?.npcTroopID ?? 0)?.LeaderComposition is [var leader, ..]
            && CH<CR8Hero>.I(leader.Id) is { } hero)
            avatarImage.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        else if (target.Picture != 0)
            UIHelper.SetImage(avatarImage, target.Picture, "AllianceWar");
        else
            UIHelper.SetImage(avatarImage, ConfigID.DEFAULT_HEADDK, "PlayerHead");
    }

    void ShowIconAndName(int displayKey, string nameKey)
    {
        UIHelper.SetImage(avatarImage, displayKey);
        nameText.Value = LocalizationMgr.Get(nameKey);
    }

    void ShowLevel(int level)
    {
        levelText.Value = level > 0 ? $"{level:N0}" : "";
        levelText.SceneObject.Parent!.FindChild("LvBg")?.Active = level > 0;
    }

    void ShowPlace(Vector3 place)
    {
        targetPosition = place;
        coordinateText.Value = $"X:{MathF.Floor(place.X)} Y:{MathF.Floor(place.Z)}";
    }

    void GoToTarget()
    {
        var place = targetPosition;
        FieldVisit.I.RunAfterLeaving(() =>
        {
            WndMgr.HideAll();
            PopupManager.I.ClearAllDeepUI();
            MainTabs.GoToPosition(place.X, place.Z);
        });
    }
}
