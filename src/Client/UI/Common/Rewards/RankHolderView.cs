namespace UI;

/// <summary>An entry in a ranking: name, nation, the player's portrait or the alliance's flag, and the score.</summary>
/// <param name="power">Shown in rankings by power instead of <paramref name="level"/>. Both contain a text.</param>
public sealed class RankHolderView(SceneObject head, SceneObject flag, Text name, Image nation, SceneObject power, SceneObject level)
{
    readonly PlayerIconWidget portrait = new(head);

    /// <param name="rank">Null if this rank is still vacant.</param>
    /// <param name="emptyScore">The score to show in that case.</param>
    public void Show(RankItem? rank, RankType type, long? emptyScore = null)
    {
        bool isPlayer = RankNewMgr.IsPlayerRanking(type);
        head.Active = isPlayer;
        flag.Active = !isPlayer;
        if (rank == null)
        {
            portrait.Empty();
            UIHelper.SetImage(head.Get<Image>("Mask/Icon"), "icon/person");
        }
        else if (isPlayer)
        {
            RankNewMgr.ShowAvatar(portrait, rank);
        }
        else
        {
            UIHelper.SetAllianceFlag(flag, RankNewMgr.GetAllianceFlag(rank));
        }

        name.Value = RankNewMgr.GetName(rank, type);
        ShowPass(rank?.Meta?.BPInvalidTime ?? 0);
        ShowNation(RankNewMgr.GetNationalFlag(rank, isPlayer));
        ShowScore(rank?.score ?? emptyScore, type);
    }

    /// <summary>Makes a light move across the name if the player has a battle pass.</summary>
    void ShowPass(long passEnd)
    {
        if (passEnd * 1000 > GameTime.Time)
            UIHelper.SetTextFlow(name);
        else
            UIHelper.ClearTextFlow(name);
    }

    void ShowNation(int displayKey)
    {
        nation.SceneObject.Parent!.Active = displayKey != 0;
        if (displayKey != 0) UIHelper.SetImage(nation, displayKey, "Flag");
    }

    /// <param name="score">Null if there is nothing to show.</param>
    void ShowScore(long? score, RankType type)
    {
        bool isPower = type is RankTypePower or RankTypeUnionPower;
        power.Active = isPower && score != null;
        level.Active = !isPower && score != null;
        if (score is not { } number) return;

        var text = (isPower ? power : level).FindBelow<Text>()!;
        text.Value = PublicFunc.FormatNumberThousands(number);
        if (isPower) return;

        bool isPoints = type == RankTypeUnionWarPoint;
        text.SceneObject.Child("PointIcon").Active = isPoints;
        text.SceneObject.Child("Icon").Active = !isPoints;
    }
}
