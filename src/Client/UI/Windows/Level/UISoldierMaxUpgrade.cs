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

    [PopupField("Root")] SceneObject root;

    bool hasEntered;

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

        root.Get<Text>("Name").Value = LocalizationMgr.Get(now.Name);
        new CompSoldierStar(root.Child("Star_gather")).SetLv(now.Quality);
        new CompSoldierStar(root.Child("Star_di/Star_gather")).SetLv(before.Quality);
        new CompSoldierStar(root.Child("Star_di/Star_gather_new")).SetLv(now.Quality);
        ShowSoldiers("Soldier_left", before);
        ShowSoldiers("Soldier_right", before);
        ShowSoldiers("Soldier", now);
        ShowValue("Blood", Scaled(SPRITE_MAX_HP, before.MaxHp), Scaled(SPRITE_MAX_HP, now.MaxHp));
        ShowValue("Attack", Scaled(SPRITE_ATK, before.Atk), Scaled(SPRITE_ATK, now.Atk));

        int Scaled(int attribute, int value) => ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, LPlayer.I.GetMainCityLevel(), now.ArmyType);
    }

    protected override void OnLoad()
    {
        root.Get<AnimationEndEventHandler>().SetEndAction(_ => hasEntered = true);
        sceneObject.Child("Black").OnClick(() =>
        {
            if (hasEntered) CloseSelf();
        });
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.OnCampGuideTrigger, _ => CloseSelf());

    protected override void OnShown()
    {
        base.OnShown();
        if (UIGuid.HaveWakeGuid())
        {
            CloseSelf();
            return;
        }

        Refresh();
        hasEntered = false;
        root.Get<Animation>().Play("UISoldierMaxUpgrade");
    }

    void ShowSoldiers(string group, CArmy army)
    {
        foreach (var gather in root.Child($"{group}/BG").Children)
        {
            gather.Active = gather.Name == $"Gather{army.ArmyCount}";
            if (!gather.Active) continue;

            foreach (var figure in gather.AllBelow<Image>()) UICmpTools.SetImage(figure, "Soldier_128_128_itemAtlas", army.UpStarShow);
        }
    }

    void ShowValue(string row, int before, int now)
    {
        root.Child($"Information/{row}").Active = before != now;
        root.Child($"Information_default/{row}").Active = before == now;
        root.Get<Text>($"Information/{row}/power").Value = PublicFunc.FormatNumberThousands(before);
        root.Get<Text>($"Information/{row}/power_new").Value = root.Get<Text>($"Information_default/{row}/power").Value = PublicFunc.FormatNumberThousands(now);
    }
}
