using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>Result of an arena fight: rank, score and keys won. Four keys open a chest.</summary>
public sealed class UIArenaSettlement : UIBase
{
    const string Routine = "UIArenaSettlement_Reveal";
    const int KeysPerChest = 4;
    const float BeatSeconds = .4f;
    const float KeySeconds = .3f;
    const float ChestGlowSeconds = 2, ChestOpenSeconds = .8f;

    [PopupField("Root/Win")] SceneObject win;
    [PopupField("Root/Lose")] SceneObject lose;
    [PopupField("Root/Win/TitleWin/UI_Settlement_01")] SceneObject nodeWinEffectSweep;
    [PopupField("Root/Win/LightWin/UI_Settlement_Win")] SceneObject nodeWinEffectBg;
    [PopupField("Root/Lose/ui_Lose")] SceneObject nodeLoseEffectBg;
    [PopupField("Root/Content")] Animator animatorOpenBox;
    [PopupField("Root/Content/UIArenaSettlement_baoxiang_glow_01")] SceneObject nodeFxOpenBox;
    [PopupField("Root/Group")] SceneObject keys;
    [PopupField("Root/Continue")] SceneObject continueHint;

    /// <summary>
    /// Advice after a defeat: that the time ran out, or how to arrange the units, after a hint at the easier opponent if there was one.
    /// </summary>
    [PopupField("Root/Advice")] Text advice;

    ArenaChallengeOverAck? overAck;
    int oldKeyNum, newKeyNum;

    /// <summary>Whether the keys have completed a chest, and whether the player has seen its contents.</summary>
    bool isChestFull, arePrizesShown;

    /// <summary>Whether an easier opponent was available.</summary>
    static bool HadEasierOption =>
        ArenaGameData.I.ChallengerBattleInfo is { revenge: false, challengeIndex: not (int)ArenaChallengerTp.ACT_WEAK };

    static string AdviceKey
    {
        get
        {
            if (WndMgr.Get<UIArenaBattle>() is { IsTimeUp: true }) return "Arena_lost_late";

            return HadEasierOption ? "Arena_lost_harder" : "Arena_lost_advice";
        }
    }

    public override string assetPath => "Settlement/UIArenaSettlement";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    protected override void OnLoad() => sceneObject.Child("Touch").OnClick(() =>
    {
        if (!continueHint.Active) return;

        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        CloseSelf();
    });

    protected override void OnShown()
    {
        bool isWin = SceneBattleManager.IsWin;
        AudioMgr.Instance.Stop(GameAudioID.music_bg_stage);
        AudioMgr.Instance.PlaySound(isWin ? GameAudioID.ui_stage_success : GameAudioID.ui_stage_fail);
        ShowOutcome(isWin);
        RefreshData();
        RoutineMgr.StopRoutine(Routine);
        RoutineMgr.StartRoutine(Reveal(), Routine, sceneObject);
    }

    /// <summary>Shows whether the player has won. The effects, the keys and the hint to continue appear later, step by step.</summary>
    void ShowOutcome(bool isWin)
    {
        win.Active = isWin;
        lose.Active = !isWin;
        advice.SceneObject.Active = !isWin;
        advice.Value = LocalizationMgr.Get(AdviceKey);
        foreach (var later in (SceneObject[])[nodeWinEffectSweep, nodeWinEffectBg, nodeLoseEffectBg, nodeFxOpenBox, keys, continueHint])
            later.Active = false;
    }

    protected override void OnHidden(bool isClearAll)
    {
        RoutineMgr.StopRoutine(Routine);
        if (isClearAll) return;

        AudioMgr.Instance.Pause(GameAudioID.music_bg_main);
        ArenaGameData.I.OnQuitArenaBattle();
        UIArenaBattle.BackToUIMain();
        RoutineMgr.StartRoutine(ShowSkippedPrizes(), Routine, sceneObject);
    }

    void RefreshData()
    {
        var arena = ArenaGameData.I;
        var key = MetaConfig.Arena_Challenge_Win_keys_Strong_Rival[0];
        overAck = arena.ChallengeOverAck;
        int keysWon = overAck?.keyNum ?? 0;
        int scoreChange = overAck?.changeScore ?? 0;

        // The server has already deducted the keys for a full chest.
        newKeyNum = (int)PlayerAssetsMgr.I.GetAssetCountByTypID(key.Typ, key.Id);
        isChestFull = newKeyNum < keysWon;
        arePrizesShown = false;
        oldKeyNum = newKeyNum - keysWon + (isChestFull ? KeysPerChest : 0);
        ShowKeys(oldKeyNum);
        keys.Get<Text>("num").Value = $"+{keysWon}";

        ShowRank();
        ShowValue("Grade", $"{overAck?.score ?? arena.SeasonScore}", scoreChange, $"({scoreChange:+0;-0})");
    }

    /// <summary>Shows the player's place. The ranking arrives slightly later than the answer.</summary>
    [PopupEvent(TEventType.ArenaRankUpdate)]
    void ShowRank()
    {
        // The closing bracket is in the template, after the arrow.
        int change = overAck?.changeRank ?? 0;
        string place = global::UI.ArenaRankDisplay.OwnRankText(RankNewMgr.I.GetSelfRank(RankTypePlayerArena));
        ShowValue("Rank", place, change, $"({Math.Abs(change)}");
    }

    void ShowValue(string row, string value, int change, string changeText)
    {
        var figure = sceneObject.Child($"Root/Information/{row}/Text");
        figure.Get<Text>().Value = value;
        figure.Get<Text>("num_add").Value = changeText;
        figure.Get<Text>("num_sub").Value = changeText;
        figure.Child("num_add").Active = change > 0;
        figure.Child("num_sub").Active = change < 0;
        figure.Child("num_0").Active = change == 0;
    }

    void ShowKeys(int count)
    {
        for (int slot = 0; slot < KeysPerChest; slot++) ShowKey(slot, isLit: slot < count, glows: false);
    }

    void ShowKey(int slot, bool isLit, bool glows)
    {
        var key = keys.Child($"item{slot + 1}");
        key.Get<Image>().Grey = !isLit;
        key.Get<CanvasGroup>().Alpha = isLit ? 1 : .4f;
        key.Child("UIArenaSettlement_baoxiang_glow_02").Active = glows;
    }

    IEnumerator Reveal()
    {
        yield return Wait.Seconds(BeatSeconds);
        nodeWinEffectBg.Active = true;
        nodeLoseEffectBg.Active = true;
        yield return Wait.Seconds(BeatSeconds);

        yield return AwaitAnswer();
        nodeWinEffectSweep.Active = true;
        keys.Active = true;
        yield return PlayGetKeyAnim();
        if (isChestFull) yield return PlayOpenBox();
        continueHint.Active = true;
    }

    /// <summary>Waits for the answer, through a reconnect if necessary.</summary>
    IEnumerator AwaitAnswer()
    {
        while (RequestOutbox.I.IsPending<ArenaChallengeOverReq>()) yield return null;
        if (overAck == null) RefreshData();
    }

    /// <summary>Shows the chest's contents to a player who left before it was opened.</summary>
    IEnumerator ShowSkippedPrizes()
    {
        yield return AwaitAnswer();
        if (isChestFull && !arePrizesShown) ShowPrizes();
    }

    IEnumerator PlayGetKeyAnim()
    {
        int lit = isChestFull ? KeysPerChest : Math.Min(newKeyNum, KeysPerChest);
        for (int slot = Math.Max(0, oldKeyNum); slot < lit; slot++)
        {
            yield return Wait.Seconds(KeySeconds);
            ShowKey(slot, isLit: true, glows: true);
            GameAudio.PlayAudioInQ5R8(AudioID.UibBoxKeyShimmer);
        }
    }

    IEnumerator PlayOpenBox()
    {
        nodeFxOpenBox.Active = true;
        animatorOpenBox.Play("Shake");
        GameAudio.PlayAudioInQ5R8(AudioID.ChestOpen);
        yield return Wait.Seconds(ChestGlowSeconds);

        animatorOpenBox.Play("Open");
        yield return Wait.Seconds(ChestOpenSeconds);

        ShowKeys(newKeyNum);
        ShowPrizes();
        animatorOpenBox.Play("Closed");
        nodeFxOpenBox.Active = false;
    }

    /// <summary>Shows the contents of the chest.</summary>
    void ShowPrizes()
    {
        arePrizesShown = true;
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = overAck!.rewards });
    }
}
