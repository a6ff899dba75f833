namespace DeepUI;

public sealed class UIHeroEquipSpecialAttrTipData : PopupData
{
    /// <summary>Number of the slot, from 1 to 3.</summary>
    public int partId;

    /// <summary>World position that the tooltip points at.</summary>
    public Vector3 pos;
}

/// <summary>Tooltip with the bonuses that the best pieces for a slot can give soldiers.</summary>
[CloseOn(TEventType.ScreenLayoutChanged)]
[Popup("Other/UIHeroEquipSpecialAttrTip")]
public sealed class UIHeroEquipSpecialAttrTip : BasePopup
{
    const int Lines = 5;

    [PopupField("Touch/Tip")] RectTransform tipRoot;
    [PopupField("Touch/Tip/Arrows")] SceneObject arrowRoot;
    [PopupField("Touch/Tip/Desc")] SceneObject descNode;

    public override bool PopBackEnabled => true;

    internal static List<string> LinesOf(int partId)
    {
        var pieces = CH<CR8HeroEquip>.RawList();
        int bestSuit = pieces.Max(piece => piece.SuitId);
        var best = pieces.Where(piece => piece.Part == partId && piece.SuitId == bestSuit && piece.Buff.Count == 2);
        return [.. best.Select(piece => PlayerBuffHelper.GetPropDes(piece.Buff[0], piece.Buff[1]))];
    }

    protected override void OnOpenStart()
    {
        if (Data is not UIHeroEquipSpecialAttrTipData data) return;

        var rows = UIHelper.NumberedNodes(descNode, "AttrText", Lines);
        UIHelper.FillSlots(rows, LinesOf(data.partId), (row, line) => row.Get<Text>().Value = line);

        SceneObject.RectTransform.LayoutNow();
        new SpeechBubble(tipRoot, arrowRoot.Children).PointAt(data.pos);
    }
}
