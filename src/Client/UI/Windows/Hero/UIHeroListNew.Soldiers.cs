using Dizi;
using Dizi.Game.Data;
using Dizi.UI;
using UIComponent;

namespace UI;

// The second page: the kinds of soldiers that the player has met, and those still to come.
public sealed partial class UIHeroListNew
{
    [PopupField("Root/Content/MercenaryNode/scroll_view")] ExpandCircularScrollView soldierList;

    (string TitleKey, List<SameSoldier?[]> Rows)[] solidersData = [];

    static void FillSoldier(SceneObject slot, SameSoldier kind)
    {
        UICmpTools.SetImage(slot.Get<Image>("Head"), "SoldiersCardAtlas", kind.icon);
        UIHelper.SetQualityPaper(slot.Get<Image>("Quality"), kind.quality);
        slot.Get<Text>("Lv/Text").Value = LocalizationMgr.Get(kind.name);
        slot.Get<Text>("Head/grey/LockBg/Text").Value = LocalizationMgr.Format("ui_level_btn_battle", kind.cfg.RndStage);
        slot.Child("Head/grey").Active = !kind.isOwn && kind.cfg.RndStage >= GameData.LevelData.CurrGameLevel;
        slot.OnClick(() =>
        {
            AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
            WndMgr.Show<UISoliderInfoPop>(new UISoliderInfoPopData { SameSoldier = kind });
        });
    }

    void InitMercenaryPage()
    {
        GameData.HeroData.SortSoldiersByFour(out var owned, out var others, out int ownedCount, out int allCount);
        solidersData = [("Mercenary_list_title2", owned), ("Mercenary_list_title1", others)];
        solidersData = Array.FindAll(solidersData, group => group.Rows is not []);
        WriteCaption(soldierTab, "Mercenary_Tittle", ownedCount, allCount);
        soldierList.ShowList(string.Join('|', solidersData.Select(group => group.Rows.Count)));
    }

    void OnInitializeSoldierItem(SceneObject header, SceneObject? row, int groupNumber, int rowNumber)
    {
        var (titleKey, rows) = solidersData[groupNumber - 1];
        header.Get<Text>("Text").Value = LocalizationMgr.Get(titleKey);
        if (row == null) return;

        foreach (var (place, kind) in rows[rowNumber - 1].Index())
        {
            row.Children[place].Active = kind != null;
            if (kind != null) FillSoldier(row.Children[place], kind);
        }
    }
}
