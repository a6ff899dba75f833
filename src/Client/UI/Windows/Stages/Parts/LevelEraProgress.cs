using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/Slider")] LevelEraProgress eraProgress;
}

/// <summary>Progress bar for the stages between the previous era's goal and that of the current era.</summary>
public sealed class LevelEraProgress(SceneObject root) : LevelPart(root)
{
    /// <summary>Type of the tasks that require winning a stage.</summary>
    const int StageQuest = 101;

    /// <summary>Number of marks on the bar.</summary>
    const int Marks = 6;

    [PopupField("")] Slider bar;

    static int Era => TaskGameData.I.EraTaskData?.curID ?? 0;

    public override void OnPreparing() => RefreshEraTaskProgress();

    void RefreshEraTaskProgress()
    {
        var goals = TableSet.Current.All<CChapterQuest>().Where(quest => quest.QuestType == StageQuest).ToList();
        int index = goals.FindIndex(goal => goal.ChapterID == Era);
        int reached = LevelGameData.I.CurrGameLevel;
        bool isPastFirstGoal = reached > goals[0].Count;
        rootObj.Active = !IsSpecial && index >= 0 && isPastFirstGoal;
        if (!rootObj.Active) return;

        int first = index == 0 ? 0 : goals[index - 1].Count;
        int last = goals[index].Count;
        bar.Value = (float)(reached - first) / (last - first);
        ShowMarks(first, last, reached);
        ShowGoal(rootObj.Child($"Group_node/node{Marks}"), last);
    }

    /// <summary>Labels each mark with the stage that corresponds to its position.</summary>
    void ShowMarks(int first, int last, int reached)
    {
        for (int mark = 0; mark < Marks; mark++)
        {
            int stage = first + mark * (last - first) / (Marks - 1);
            var node = new LevelPointItem(rootObj.Child($"Group_node/node{mark + 1}"));
            node.SetLevel(stage);
            node.SetActive(stage < reached);
        }
    }

    /// <summary>Shows the stage that ends the era. Also shows the castle, unless it looks the same in the next era.</summary>
    static void ShowGoal(SceneObject node, int stage)
    {
        var era = TableSet.Current.Get<CChapterReward>(Era);
        node.Child("bg").Active = CH<CChapterReward>.I(Era + 1)?.Icon != era.Icon;
        UIHelper.SetImage(node.Get<Image>("bg/build"), era.Icon, "EraCastle");
        node.Get<Text>("sp_des_di/txt").Value = LevelGameData.I.HasWonAll
            ? LocalizationMgr.Get("Level_all_won")
            : LocalizationMgr.Format("Boss_Tips_Show_7", CChapterReward.EraName(Era), stage);
    }
}
