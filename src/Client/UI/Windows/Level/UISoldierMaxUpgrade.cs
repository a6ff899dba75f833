using Script.Utils;
using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.UI;

/// <summary>Celebrates a kind of soldier's new best level: two become one, with the values before and after.</summary>
public sealed class UISoldierMaxUpgrade : UIBase
{
    public sealed class CreateData : UIData
    {
        /// <summary>Army ids.</summary>
        public int CurID, LastID;
    }

    const string Leaving = "ui_hide_ScaleOut";

    [PopupField("Root")] Animation m_Anim;
    [PopupField("Root")] AnimationEndEventHandler m_AnimCallback;
    [PopupField("Root/Name")] Text soldierName;
    [PopupField("Root/Star_gather")] CompSoldierStar m_StarTitle;
    [PopupField("Root/Star_di/Star_gather")] CompSoldierStar m_StarLast;
    [PopupField("Root/Star_di/Star_gather_new")] CompSoldierStar m_StarCur;
    [PopupField("Root/Soldier_left")] UISoldierInfo m_LastSoldierInfo1;
    [PopupField("Root/Soldier_right")] UISoldierInfo m_LastSoldierInfo2;
    [PopupField("Root/Soldier")] UISoldierInfo m_CurSoldierInfo;

    AttrInfo m_ListAtk = null!, m_ListHp = null!;
    bool m_IsAnimEnd;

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
        m_StarTitle.SetLv(now.Quality);
        m_StarLast.SetLv(before.Quality);
        m_StarCur.SetLv(now.Quality);
        m_LastSoldierInfo1.SetInfo(before);
        m_LastSoldierInfo2.SetInfo(before);
        m_CurSoldierInfo.SetInfo(now);
        m_ListHp.Show(Scaled(SPRITE_MAX_HP, before.MaxHp), Scaled(SPRITE_MAX_HP, now.MaxHp));
        m_ListAtk.Show(Scaled(SPRITE_ATK, before.Atk), Scaled(SPRITE_ATK, now.Atk));

        int Scaled(int attribute, int value) =>
            ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, LPlayer.I.GetMainCityLevel(), now.ArmyType);
    }

    protected override void OnLoad()
    {
        var root = sceneObject.Child("Root");
        m_ListAtk = new(root.Child("Information/Attack"), root.Child("Information_default/Attack"));
        m_ListHp = new(root.Child("Information/Blood"), root.Child("Information_default/Blood"));
        m_AnimCallback.SetEndAction(_ => m_IsAnimEnd = true);
        sceneObject.Child("Black").OnClick(Leave);
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.OnCampGuideTrigger, CloseSelf);

    protected override void OnShown()
    {
        Tween.KillAll(m_Anim.SceneObject);
        if (UIGuid.HaveWakeGuid())
        {
            CloseSelf();
            return;
        }

        Refresh();
        m_IsAnimEnd = false;
        m_Anim.Play("UISoldierMaxUpgrade");
        AudioMgr.Instance.Alive?.PlaySound(GameAudioID.ui_gear_complete);
    }

    void Leave()
    {
        if (!m_IsAnimEnd) return;

        m_IsAnimEnd = false;
        m_Anim.Play(Leaving);
        m_Anim.SceneObject.After(m_Anim.Find(Leaving)!.Length, CloseSelf);
    }

    /// <summary>As many figures as one card brings.</summary>
    sealed class UISoldierInfo(SceneObject group)
    {
        public void SetInfo(CArmy cfg)
        {
            foreach (var gather in group.Child("BG").Children)
            {
                gather.Active = gather.Name == $"Gather{cfg.ArmyCount}";
                if (!gather.Active) continue;

                foreach (var figure in gather.AllBelow<Image>()) UICmpTools.SetImage(figure, "Soldier_128_128_itemAtlas", cfg.UpStarShow);
            }
        }
    }

    /// <summary>A value in two rows, of which one shows: before and after, or alone if it hasn't changed.</summary>
    sealed record AttrInfo(SceneObject Root1, SceneObject Root2)
    {
        public void Show(int before, int now)
        {
            (Root1.Active, Root2.Active) = (before != now, before == now);
            Root1.Get<Text>("power").Value = PublicFunc.FormatNumberThousands(before);
            Root1.Get<Text>("power_new").Value = Root2.Get<Text>("power").Value = PublicFunc.FormatNumberThousands(now);
        }
    }
}
