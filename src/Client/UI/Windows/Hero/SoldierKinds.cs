using Dizi;
using Dizi.Game.Data;
using Dizi.UI;
using HeroGameData = Dizi.Game.Data.HeroGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace UI;

/// <summary>The kinds of soldiers that the player has had since the login, followed by the others. Clicking one explains it.</summary>
sealed class SoldierKinds
{
    const int MaxPerRow = 4;

    readonly ExpandCircularScrollView list;

    (string TitleKey, List<SameSoldier[]> Rows)[] groups = [];

    public SoldierKinds(ExpandCircularScrollView list)
    {
        this.list = list;
        list.Init(OnInitializeSoldierItem);
    }

    /// <param name="tab">Tab that shows the number of kinds.</param>
    public void Show(SkelnTab tab)
    {
        HeroGameData.I.SortSoldiersByFour(out var owned, out var others, out int ownedCount, out int allCount);
        UIHelper.SetTabText(tab, "Mercenary_Tittle", ownedCount, allCount);

        (string TitleKey, List<SameSoldier> Kinds)[] all =
            [("Mercenary_list_title2", KindsIn(owned)), ("Mercenary_list_title1", KindsIn(others))];
        var shown = Array.FindAll(all, group => group.Kinds is not []);
        int inRow = list.SceneObject.Get<LargeWhenFew>().Fit(MaxPerRow, [.. shown.Select(group => group.Kinds.Count)]);
        groups = [.. shown.Select(group => (group.TitleKey, group.Kinds.Chunk(inRow).ToList()))];
        list.ShowList(string.Join('|', groups.Select(group => group.Rows.Count)));
    }

    static List<SameSoldier> KindsIn(List<SameSoldier?[]> rows) => [.. rows.SelectMany(row => row).OfType<SameSoldier>()];

    static void Fill(SceneObject slot, SameSoldier kind)
    {
        UICmpTools.SetImage(slot.Get<Image>("Head"), "SoldiersCardAtlas", kind.icon);
        UIHelper.SetQualityPaper(slot.Get<Image>("Quality"), kind.quality);
        slot.Get<Text>("Lv/Text").Value = LocalizationMgr.Get(kind.name);
        slot.Get<Text>("Head/grey/LockBg/Text").Value = LocalizationMgr.Format("ui_level_btn_battle", kind.cfg.RndStage);
        slot.Child("Head/grey").Active = !kind.isOwn && kind.cfg.RndStage >= LevelGameData.I.CurrGameLevel;
        slot.OnClick(() =>
        {
            AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
            WndMgr.Show<UISoliderInfoPop>(new UISoliderInfoPopData { SameSoldier = kind });
        });
    }

    void OnInitializeSoldierItem(SceneObject header, SceneObject? row, int groupNumber, int rowNumber)
    {
        var (titleKey, rows) = groups[groupNumber - 1];
        header.Get<Text>("Text").Value = LocalizationMgr.Get(titleKey);
        header.RectTransform.Size = header.RectTransform.Size with { X = list.RectTransform.Size.X };
        if (row == null) return;

        foreach (var (place, slot) in row.Children.Index())
        {
            var kind = rows[rowNumber - 1].ElementAtOrDefault(place);
            slot.Active = kind != null;
            if (kind != null) Fill(slot, kind);
        }
    }
}
