using Cfg;
using Game.Data;

namespace UI;

/// <summary>What a drawn reward is. A bar shows the player's amount of a currency, or how near a skill is to its next level.</summary>
public sealed class ShopCardWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Name")] Text name;
    [PopupField("Kind")] Image kindBadge;
    [PopupField("Kind/Quality")] Text kind;
    [PopupField("Level")] Text level;

    readonly DrawCardAnimBarWidget bar = new(root.Child("Slider"));

    /// <summary>The player already has the reward.</summary>
    public void SetData(TypIDVal reward, bool isAnim)
    {
        var look = RewardLook.Of(reward.typ, reward.ID);
        long gain = isAnim ? reward.val : 0;
        name.Value = look.Name;
        level.Value = look.SoldierLevel > 0 ? LocalizationMgr.Format("Skill_Info_Level", look.SoldierLevel) : look.Description;
        kind.Value = reward.typ == AssetType.Item ? LocalizationMgr.Get(CH<CItem>.I(reward.ID)?.ClassName) ?? "" : "";
        UIHelper.SetQualityPaper(kindBadge, look.Quality);
        bar.Clear();

        if (reward.typ is AssetType.Vm or AssetType.Rss)
        {
            long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(reward.typ, reward.ID);
            bar.SetAnimCost(Math.Max(0, owned - gain), look, Math.Min(gain, owned));
        }
        else if (reward.typ == AssetType.Item && !TreasureMgr.I.IsHeroCard(reward.ID))
        {
            ShowSkill(reward.ID, gain);
        }
        kindBadge.SceneObject.Active = kind.Value != "";
        level.SceneObject.Active = level.Value != "";
    }

    public override void Clear() => bar.Clear();

    void ShowSkill(int itemId, long gain)
    {
        var skills = GameData.I.SkillData;
        if (skills.GetSkillDataByCostItemID(itemId) is not { } skill) return;

        if (skills.GetSkillLevel(itemId) is > 0 and var reached) level.Value = LocalizationMgr.Format("Skill_Info_Level", reached);
        bar.SetAnim(skills.GetCurSkillItem(itemId) - gain, skills.GetSkillLevelCost(itemId), gain, skill.IsNew);
    }
}

/// <summary>A bar whose number runs up in at most seven steps.</summary>
public class DrawCardBarWidget(SceneObject root) : UIWidgetBase(root)
{
    const int MostSteps = 7;
    const float StepSeconds = .1f;

    [PopupField("Bar")] protected Slider bar;
    [PopupField("Bar/Text")] protected Text desc;
    [PopupField("Icon")] Image icon;

    /// <summary>Counts a currency up by <paramref name="offset"/>.</summary>
    public void SetAnimCost(long nowCount, RewardLook currency, long offset)
    {
        icon.SceneObject.Active = true;
        currency.ShowIcon(icon);
        bar.Value = 0;
        RunUp(nowCount, offset, count => desc.Value = UIStringUtils.ExchangeValue(count, 3));
    }

    /// <summary>Stops and hides it.</summary>
    public override void Clear()
    {
        Tween.KillAll(rootObj);
        rootObj.Active = icon.SceneObject.Active = false;
    }

    protected void RunUp(long from, long offset, Action<long> show)
    {
        long steps = Math.Min(offset, MostSteps);
        rootObj.Active = true;
        Step(0);

        void Step(int step)
        {
            show(step == steps ? from + offset : from + offset * step / steps);
            if (step > 0) GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_BAR_UPGRADE1);
            if (step < steps) rootObj.After(StepSeconds, () => Step(step + 1));
        }
    }
}

/// <summary>The bar that also shows a skill's items against what its next level needs.</summary>
public sealed class DrawCardAnimBarWidget(SceneObject root) : DrawCardBarWidget(root)
{
    [PopupField("Bar/fill")] Image fill;
    [PopupField("Upgrade")] SceneObject upgradeLine;
    [PopupField("Unlock")] SceneObject unlockLine;

    public void SetAnim(long cur, int max, long offset, bool isNew) => RunUp(Math.Max(0, cur), offset, count =>
    {
        bool full = max > 0 && count >= max;
        bar.Value = max > 0 ? (float)count / max : 0;
        desc.Value = $"{count}/{max}";
        Theme.Recolor(fill, full ? "gold" : "moss");
        (unlockLine.Active, upgradeLine.Active) = (isNew, full && !isNew);
    });

    public override void Clear()
    {
        base.Clear();
        unlockLine.Active = upgradeLine.Active = false;
    }
}

static class DrawCardTiming
{
    /// <summary>On real time, since a draw may be shown over a paused battle. <see cref="Tween.KillAll"/> calls it off.</summary>
    public static void After(this SceneObject owner, float seconds, Action action) => Tween.Run(owner, seconds, _ => { }).Unscaled().OnEnd(action);
}
