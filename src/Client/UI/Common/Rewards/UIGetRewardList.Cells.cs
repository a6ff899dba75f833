namespace UI;

// The cells, which pop up one by one and count up their amounts. They are reused the next time the popup opens.
public sealed partial class UIGetRewardList
{
    const int MaxInGrid = 12;

    /// <summary>Seconds until the first cell pops up.</summary>
    const float FirstCellDelay = .25f;

    /// <summary>Seconds between one cell and the next.</summary>
    const float CellInterval = .07f;

    /// <summary>Seconds in which a cell pops up.</summary>
    const float CellSeconds = .3f;

    /// <summary>Seconds in which the number on a cell counts up.</summary>
    const float CountSeconds = .5f;

    [PopupField("Root/Grid")] RewardGrid rewardItemParent;
    [PopupField("Root/ScrollView/View/Grid")] RewardGrid scrollViewGrid;
    [PopupField("Root/ScrollView")] ScrollArea scrollView;

    /// <summary>All cells created so far, with their prototypes.</summary>
    readonly List<(SceneObject Prototype, SceneObject Cell)> itemObjList = [];

    /// <summary>The rewards currently shown, with their cells.</summary>
    readonly List<(TypIDVal Reward, SceneObject Cell)> shown = [];

    /// <summary>The widgets of the item cells.</summary>
    readonly Dictionary<SceneObject, BagItemNewWidget> widgetDic = [];

    /// <summary>The heroes of the request who have no cell yet.</summary>
    List<HeroData> heroesWithoutCell = [];

    UIGetRewardListPop Prototypes => getWidget<UIGetRewardListPop>()!;

    void ShowRewards()
    {
        List<TypIDVal> rewards = data.rewards ?? [];
        if (data.isMergeReward) rewards = UIHelper.FormtRewards(rewards);
        TypIDVal[] cells = [.. rewards.SelectMany(reward => Enumerable.Repeat(reward, CellsFor(reward)))];

        bool isUseScrollView = cells.Length > MaxInGrid;
        rewardItemParent.rootObj.Active = !isUseScrollView;
        scrollView.SceneObject.Active = isUseScrollView;
        var grid = isUseScrollView ? scrollViewGrid : rewardItemParent;
        grid.ShowCounters(data.keyItemCount, data.expItemCount);

        foreach (var (_, cell) in itemObjList) cell.Active = false;
        shown.Clear();
        heroesWithoutCell = [.. data.heroes];
        foreach (var reward in cells)
        {
            float delay = FirstCellDelay + Math.Min(shown.Count, MaxInGrid) * CellInterval;
            shown.Add((reward, AddCell(grid.rootObj, reward, delay)));
        }
    }

    /// <summary>Soldiers never share a cell.</summary>
    static int CellsFor(TypIDVal reward) => reward.typ == ConfigID.soldierTyp ? (int)reward.val : 1;

    /// <summary>Makes a cell pop up after a delay, with a sound.</summary>
    internal static void PopIn(SceneObject cell, float delay)
    {
        Tween.KillAll(cell.Transform);
        cell.Transform.LocalScale = Vector3.Zero;
        var pause = Tween.Pause(delay).OnEnd(() => GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_BAR_UPGRADE1));
        Tween.Chain(pause, Tween.Scale(cell.Transform, Vector3.One, CellSeconds).Ease(Ease.OutBack)).Unscaled();
    }

    /// <summary>
    /// Makes each reward fly out of its cell. In a long list, some cells are out of sight, so they all start in the middle.
    /// </summary>
    void FlyShown(Transform? end = null, Action? onArrival = null)
    {
        bool isLong = shown.Count > MaxInGrid;
        foreach (var (reward, cell) in shown)
        {
            var start = isLong ? rootObj.Transform : cell.Transform;
            UIHelper.ShowFlyEffect([reward], start, end, onArrival);
        }
    }

    SceneObject AddCell(SceneObject container, TypIDVal reward, float delay)
    {
        var prototype = reward.typ switch
        {
            AssetType.HeroReward => Prototypes.GoItemHero,
            ConfigID.soldierTyp => Prototypes.GoItemArmy,
            _ => Prototypes.GoItem,
        };
        var cell = AcquireCell(prototype, container);

        var card = cell.Children[0];
        switch (reward.typ)
        {
            case AssetType.HeroReward:
                UIHeroNewUtils.SetHeroItemData(card, TakeHero(reward.ID));
                break;
            case ConfigID.soldierTyp:
                UIItemUtils.SetArmy(card, reward.ID);
                break;
            default:
                ShowItem(WidgetOf(card), reward, delay);
                break;
        }

        PopIn(cell, delay);
        return cell;
    }

    /// <summary>Returns an unused cell of that kind, or a new one, as the last child of the container.</summary>
    SceneObject AcquireCell(SceneObject prototype, SceneObject container)
    {
        var cell = itemObjList.Find(entry => entry.Prototype == prototype && !entry.Cell.Active).Cell;
        if (cell == null)
        {
            cell = prototype.Clone(container);
            itemObjList.Add((prototype, cell));
        }

        cell.SetParent(container, keepPlace: false);
        cell.SiblingIndex = int.MaxValue;
        cell.Active = true;
        return cell;
    }

    /// <summary>Returns the hero for the next cell. A reward only has the hero's row, which several heroes may share.</summary>
    HeroData TakeHero(int row)
    {
        if (heroesWithoutCell.Find(hero => hero.ModelId == row) is not { } hero) return HeroGameData.I.GetLatestHero(row);

        heroesWithoutCell.Remove(hero);
        return hero;
    }

    static void ShowItem(BagItemNewWidget item, TypIDVal reward, float delay)
    {
        Tween.KillAll(item.rootObj);
        item.SetData(reward);
        item.CountUp(reward, CountSeconds, delay);
    }

    BagItemNewWidget WidgetOf(SceneObject card) => widgetDic.GetOrAdd(card, static card => new(card));

    /// <summary>The container of the cells, which starts with the two counters.</summary>
    sealed class RewardGrid(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("KeyItem")] SceneObject keys;
        [PopupField("KeyItem/OwnFront")] Text keyCount;
        [PopupField("ExpItem")] SceneObject experience;
        [PopupField("ExpItem/OwnFront")] Text experienceCount;

        public void ShowCounters(int keyItemCount, int expItemCount)
        {
            keys.Active = keyItemCount > 0;
            keyCount.Value = $"x{keyItemCount}";
            experience.Active = expItemCount > 0;
            experienceCount.Value = $"x{expItemCount}";
        }
    }
}
