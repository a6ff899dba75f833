using Dizi.Game.Data;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi.UI;

/// <summary>The collection: kinds of soldiers that the player has found, followed by the others.</summary>
public sealed class UIHero : UIBase
{
    const int HeroEntry = 2;

    static readonly string[] titleArr = ["Collection_found", "Collection_missing"];

    [PopupField("Root/Soldier/scroll_view")] ExpandCircularScrollView list;
    [PopupField("Root/Soldier/Tab/TabHighLight/Text")] Text count;

    List<SameSoldier?[]>[] soldiersData = [];

    public override string assetPath => "Hero/UIHero";
    public override bool SyncLoad => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    protected override void OnLoad()
    {
        var mainBottom = UIMainBottom.Creat(sceneObject.Child("Root").Transform);
        mainBottom.Show(HeroEntry, nameof(UIHero));
        mainBottom.SetClickCallBack(CloseSelf);
        list.Init(OnInitializeItem);
        sceneObject.Child("Root/Soldier/Tab/Tab").OnClick(UIHelper.UnopenTips);
    }

    protected override void OnShown()
    {
        HeroGameData.I.SortSoldiersByFour(out var hasSoldiers, out var noneSoldiers, out int foundCount, out int allCount);
        count.Value = $"{foundCount}/{allCount}";
        soldiersData = [hasSoldiers, noneSoldiers];
        list.ShowList($"{hasSoldiers.Count}|{noneSoldiers.Count}");
    }

    void OnInitializeItem(SceneObject header, SceneObject? row, int group, int rowNumber)
    {
        header.Get<Text>("Text").Value = LocalizationMgr.Get(titleArr[group - 1]);
        if (row == null) return;

        foreach (var (slot, kind) in soldiersData[group - 1][rowNumber - 1].Index())
            new HeroItem(row.Children[slot]).SetData(kind);
    }

    sealed class HeroItem(SceneObject card)
    {
        public void SetData(SameSoldier? kind)
        {
            card.Active = kind != null;
            if (kind == null) return;

            var picture = card.Get<Image>("Image");
            UICmpTools.SetSoldierIconImg(picture, kind.icon);
            picture.Grey = !kind.isOwn;
            card.Child("Image/grey").Active = !kind.isOwn;

            var quality = card.Get<Image>("Quality");
            UICmpTools.SetSoldierRankImg(quality, kind.quality);
            quality.Grey = !kind.isOwn;

            card.Get<Text>("Level/Text").Value = LocalizationMgr.Get(kind.name);
            card.OnClick(() => Explain(kind));
        }

        static void Explain(SameSoldier kind)
        {
            AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
            if (kind.isOwn)
                WndMgr.Show<UISoliderInfoPop>(new UISoliderInfoPopData { SameSoldier = kind });
            else
                UIHelper.PopTips(new UIPopTipsData { content = kind.HowToGet });
        }
    }
}
