namespace UI;

/// <summary>
/// Describes a drawn reward, which the player already owns at this point. A bar shows the amount of a currency. It could also show the
/// progress to a soldier skill's next level, but the player never has such skills.
/// </summary>
public sealed class ShopCardWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Name")] Text name;
    [PopupField("Kind")] Image kindBadge;
    [PopupField("Kind/Quality")] Text desc;
    [PopupField("Level")] Text level;
    [PopupField("Slider")] DrawCardAnimBarWidget animBra;

    public void SetItemData(TypIDVal item, bool isShowAnim)
    {
        var look = RewardLook.Of(item.typ, item.ID);
        var skills = SkillGameData.I;
        var skill = TreasureMgr.I.IsHeroCard(item.ID) ? null : skills.GetSkillDataByCostItemID(item.ID);
        Show(look, CH<CItem>.I(item.ID)?.ClassName, skill?.Skill.level ?? 0);
        if (skill == null) return;

        long owned = skills.GetCurSkillItem(item.ID);
        long gain = isShowAnim ? Math.Min(item.val, owned) : 0;
        animBra.SetUnlockActvie(skill.IsNew);
        animBra.SetAnim(owned - gain, skills.GetSkillLevelCost(item.ID), gain);
    }

    public void SetMoneyData(TypIDVal money, bool isShowAnim)
    {
        var look = RewardLook.Of(money.typ, money.ID);
        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(money.typ, money.ID);
        long gain = isShowAnim ? Math.Min(money.val, owned) : 0;
        string? kindKey = money.typ == AssetType.Vm ? CH<CVm>.I(money.ID)?.ClassName : null;
        Show(look, kindKey, reachedLevel: 0);
        animBra.SetAnimCost(owned - gain, look, gain);
    }

    public void SetSoldierData(int id)
    {
        var look = RewardLook.Of(ConfigID.soldierTyp, id);
        Show(look, kindKey: null, look.SoldierLevel);
    }

    public void SetHeroData(int id) => Show(RewardLook.Of(AssetType.HeroReward, id), kindKey: null, reachedLevel: 0);

    /// <summary>Stops the bar and hides the panel.</summary>
    public override void Clear()
    {
        animBra.Clear();
        rootObj.Active = false;
    }

    /// <param name="reachedLevel">Current level. If 0, the reward's description is shown instead.</param>
    void Show(RewardLook look, string? kindKey, int reachedLevel)
    {
        rootObj.Active = true;
        animBra.Clear();
        name.Value = look.Name;
        desc.Value = string.IsNullOrEmpty(kindKey) ? "" : LocalizationMgr.Get(kindKey);
        level.Value = reachedLevel > 0 ? LocalizationMgr.Format("Skill_Info_Level", reachedLevel) : look.Description;
        UIHelper.SetQualityPaper(kindBadge, look.Quality);
        kindBadge.SceneObject.Active = desc.Value != "" && desc.Value != name.Value;
        level.SceneObject.Active = level.Value != "";
    }
}
