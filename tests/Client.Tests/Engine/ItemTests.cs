using static GameEngine.Tests.TestEngine;

namespace GameEngine.Tests;

public sealed class ItemTests
{
    static DataItemLevel Kind(uint dataId)
    {
        var level = new DataItemLevel(dataId, 1);
        DataManager.getSingletonPtr().getDataList(DataManager.ID_ITEM).Add(dataId, new DataItem(dataId));
        DataManager.getSingletonPtr().getDataList(DataManager.ID_ItemLevel).Add(level.getId(), level);
        return level;
    }

    static Item New(uint dataId, int stack = 1)
    {
        var item = GameWorld.createItem(dataId, null)!;
        item.getAttribute()!.setStackMax(10);
        item.getAttribute()!.setStack(stack);
        return item;
    }

    static int[] Stacks(ItemBox box) => [.. box.getItems().Select(item => item?.getAttribute()!.getStack() ?? 0)];

    [Theory]
    [InlineData(2, 3, true, new[] { 8, 0 })]
    [InlineData(2, 9, true, new[] { 10, 4 })]
    [InlineData(1, 9, false, new[] { 5 })] // a refusal changes no stack
    public void A_new_item_fills_a_stack_first(ushort places, int units, bool taken, int[] expected) => Run(() =>
    {
        Kind(7);
        var inventory = NewPlayer().getInventory();
        var box = inventory.createItemBox(20, places);
        inventory.addItem(New(7, stack: 5), 20);

        Assert.Equal(taken, inventory.addItem(New(7, units), 20));
        Assert.Equal(expected, Stacks(box));
        Assert.Equal(taken, Stage.TakeErrors() is []);
    });

    [Fact]
    public void A_box_closes_gaps_and_sorts() => Run(() =>
    {
        Kind(7);
        Kind(8);
        var box = NewPlayer().getInventory().createItemBox(20, 5);
        box.setAutoTrim(true);
        Item[] items = [New(7, 1), New(7, 2), New(7, 3), New(8, 4), New(7, 5)];
        foreach (var item in items) box.addItem(item, isCheckStack: false);
        items[4].getAttribute()!.setSortOrder(5);

        GameWorld.destroyItem(items[1].getId());
        Assert.Equal([1, 3, 4, 5, 0], Stacks(box));
        box.arrange(isApply: true);
        Assert.Equal([5, 4, 1, 3, 0], Stacks(box));
        Assert.Equal(3, items[2].getIndex());
    });

    [Fact]
    public void Using_an_item_consumes_units_and_respects_cooldown_and_protection_time() => Run(() =>
    {
        var potion = Kind(7);
        potion.setUseTime(1);
        potion.setProtectTime(3);
        Item item = New(7, stack: 10), other = New(7, stack: 10);
        var attribute = item.getAttribute()!;
        attribute.setStackUse(2);

        Pass(2);
        item.use(true, times: 3);
        Assert.Equal(10, attribute.getStack());
        Pass(1.1f);
        item.use(true, times: 3);
        other.use(true);
        Assert.Equal(4, attribute.getStack());
        Assert.Equal(ItemState.IS_Using, attribute.getState());
        Assert.Equal(10, other.getAttribute()!.getStack());
        Pass(1.1f);
        Assert.Equal(ItemState.IS_Normal, attribute.getState());
    });

    [Fact]
    public void Sub_items_are_created_with_the_level_and_destroyed_with_the_owner() => Run(() =>
    {
        Kind(8);
        Kind(7).addSlot(0, dataId: 8, level: 1);
        var player = NewPlayer();
        var sword = New(7);
        player.getInventory().addItem(sword, 0);
        Assert.Equal(8u, sword.getSlot(0)!.getAttribute()!.getDataId());

        GameWorld.destroyCharacter(player);

        Assert.Empty(ObjectManager.getSingletonPtr().getObjectCollection("Item"));
    });

    [Fact]
    public void An_unknown_row_or_a_duplicate_id_creates_nothing() => Run(() =>
    {
        Kind(7);
        var first = GameWorld.createItem(5, 7, null);

        Assert.Null(GameWorld.createItem(5, 7, null));
        Assert.Null(GameWorld.createItem(9, null));
        Assert.Same(first, GameWorld.getItem(5));
        Assert.Equal(3, Stage.TakeErrors().Length);
    });
}
