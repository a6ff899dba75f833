namespace LocalServer;

/// <summary>Boxes from which the player takes one of several rewards.</summary>
sealed class ChoiceBoxFeature(TableSet tables, AssetFeature assets)
{
    public FreeChoiceBoxChooseAck Choose(Player player, FreeChoiceBoxChooseReq request)
    {
        if (tables.Find<CFreeChoiceBox>(request.cfgID) is not { Award: [var reward, ..] } choice)
            return ErrCodeItemConfNotFound;
        if (request.num < 1 || request.num > Math.Max(1, tables.Get<CItem>(choice.ItemId).MaxUse))
            return ErrCodeUseItemCountErr;

        var boxes = Amount.Item(choice.ItemId, request.num);
        var gain = (Amount)reward * request.num;
        if (assets.Check(player, boxes).Fails(out var shortage)) return shortage;
        if (assets.CheckCapacity(player, [gain]).Fails(out var full)) return full;

        return new() { useItems = boxes, gainedItems = [.. assets.Exchange(player, [boxes], [gain])] };
    }
}
