using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.UI;

/// <summary>
/// Celebrates the highest level reached so far for a kind of soldier. Shows the merge, and the attributes before and after.
/// </summary>
public sealed class UISoldierMaxUpgrade : UIBase
{
    public sealed class CreateData : UIData
    {
        /// <summary>Ids of <see cref="CArmy"/> rows.</summary>
        public int CurID, LastID;
    }

    const string HideClip = "ui_hide_ScaleOut";

    [PopupField("Root")] Animation anim;
    [PopupField("Root")] AnimationEndEventHandler animCallback;
    [PopupField("Root/Name")] Text soldierName;
    [PopupField("Root/Star_gather")] CompSoldierStar starTitle;
    [PopupField("Root/Star_di/Star_gather")] CompSoldierStar starLast;
    [PopupField("Root/Star_di/Star_gather_new")] CompSoldierStar starCur;
    [PopupField("Root/Soldier_left")] UISoldierInfo lastSoldierInfo1;
    [PopupField("Root/Soldier_right")] UISoldierInfo lastSoldierInfo2;
    [PopupField("Root/Soldier")] UISoldierInfo curSoldierInfo;

    AttrInfo attack = null!;
    AttrInfo health = null!;
    bool isAnimEnd;

    public override string assetPath => "Hero/UISoldierMaxUpgrade";
    public override bool IsDiziPanel => true;

    public override void Refresh()
    {
        if (InitData is not CreateData data) return;

        if (CH<CArmy>.I(data.CurID) is not { } now || CH<CArmy>.I(data.LastID) is not { } before)
        {
            D.Error($"[UISoldierMaxUpgrade] 获取士兵信息错误.(curID:{data.CurID} lastID:{data.LastID})");
            return;
        }

        soldierName.Value = LocalizationMgr.Get(now.Name);
        starTitle.SetLv(now.Quality);
        starLast.SetLv(before.Quality);
        starCur.SetLv(now.Quality);
        lastSoldierInfo1.SetInfo(before);
        lastSoldierInfo2.SetInfo(before);
        curSoldierInfo.SetInfo(now);
        health.Show(Scaled(SPRITE_MAX_HP, before.MaxHp), Scaled(SPRITE_MAX_HP, now.MaxHp));
        attack.Show(Scaled(SPRITE_ATK, before.Atk), Scaled(SPRITE_ATK, now.Atk));

        int Scaled(int attribute, int value) =>
            ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, LPlayer.I.GetMainCityLevel(), now.ArmyType);
    }

    protected override void OnLoad()
    {
        var root = sceneObject.Child("Root");
        attack = new(root.Child("Information/Attack"), root.Child("Information_default/Attack"));
        health = new(root.Child("Information/Blood"), root.Child("Information_default/Blood"));
        animCallback.SetEndAction(_ => isAnimEnd = true);
        sceneObject.Child("Black").OnClick(Leave);
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.OnCampGuideTrigger, CloseSelf);

    protected override void OnShown()
    {
        Tween.KillAll(anim.SceneObject);
        if (UIGuid.HaveWakeGuid())
        {
            CloseSelf();
            return;
        }

        Refresh();
        isAnimEnd = false;
        anim.Play("UISoldierMaxUpgrade");
        AudioMgr.Instance.Alive?.PlaySound(GameAudioID.ui_gear_complete);
    }

    void Leave()
    {
        if (!isAnimEnd) return;

        isAnimEnd = false;
        anim.Play(HideClip);
        anim.SceneObject.After(anim.Find(HideClip)!.Length, CloseSelf);
    }

    /// <summary>Shows as many figures as there are soldiers on one card.</summary>
    sealed class UISoldierInfo(SceneObject group)
    {
        public void SetInfo(CArmy cfg)
        {
            foreach (var gather in group.Child("BG").Children)
            {
                gather.Active = gather.Name == $"Gather{cfg.ArmyCount}";
                if (!gather.Active) continue;

                foreach (var figure in gather.AllBelow<Image>())
                    UICmpTools.SetImage(figure, "Soldier_128_128_itemAtlas", cfg.UpStarShow);
            }
        }
    }

    /// <summary>An attribute with two possible rows: one with the old and new values, and one for a value that hasn't changed.</summary>
    sealed record AttrInfo(SceneObject Change, SceneObject Single)
    {
        public void Show(int before, int now)
        {
            Change.Active = before != now;
            Single.Active = before == now;
            Change.Get<Text>("power").Value = PublicFunc.FormatNumberThousands(before);
            Change.Get<Text>("power_new").Value = PublicFunc.FormatNumberThousands(now);
            Single.Get<Text>("power").Value = PublicFunc.FormatNumberThousands(now);
        }
    }
}
