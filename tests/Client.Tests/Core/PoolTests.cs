using Common.Cache;
using Common.Pool;

namespace Client.Tests;

public class PoolTests
{
    [Fact]
    public void No_pool_hands_out_an_object_twice_after_a_double_release() => Stage.Run(() =>
    {
        var list = ListPool<PoolTests>.Get();
        list.Add(this);
        ListPool<PoolTests>.Release(list);
        ListPool<PoolTests>.Release(list);
        Assert.Single(Stage.TakeErrors());
        Assert.Same(list, ListPool<PoolTests>.Get());
        Assert.Empty(list);
        Assert.NotSame(list, ListPool<PoolTests>.Get());

        var pool = new SceneObjectPool();
        var dot = pool.Require("dot");
        pool.Release("dot", dot);
        pool.Release("dot", dot);
        Assert.Same(dot, pool.Require("dot"));
        Assert.NotSame(dot, pool.Require("dot"));
    });

    [Fact]
    public void A_keyed_pool_holds_one_more_than_its_capacity()
    {
        var pool = new ObjectPool(capacity: 2);

        Assert.Equal([true, true, true, false], "abcd".Select(letter => pool.Add("key", $"{letter}")));
        Assert.Equal("c", pool.Get("key"));
        Assert.Equal(["b", "a"], pool.Clear());
        Assert.Null(pool.Get("key"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(6)]
    public void A_pooled_figure_comes_back_at_its_own_size(float scaleOfParent) => Stage.Run(() =>
    {
        const string path = "figure";
        ResourceCache figures = new(capacity: 1);
        SceneObject map = new("Map"), figure = new("Figure");
        figure.SetParent(map, keepPlace: false);
        map.Transform.LocalScale = new(scaleOfParent);

        figures.Unload(path, figure);
        var again = figures.Load<SceneObject>(path)!;

        Assert.Same(figure, again);
        Assert.Equal(Vector3.One, again.Transform.LocalScale);
        figures.Clear();
    });

    [Fact]
    public void A_cache_at_its_limit_reuses_its_oldest_copy() => WithCopies((copies, template) =>
    {
        SceneObject[] spawned = [.. Enumerable.Range(0, 3).Select(_ => copies.Spawn(1, "coin", template, maxCount: 2)!.go)];

        Assert.Same(spawned[0], spawned[2]);
        Assert.NotSame(spawned[0], spawned[1]);
        Assert.Equal("Coin", spawned[1].Name);
    });

    [Fact]
    public void A_recycled_copy_stays_hidden_for_half_a_minute_before_it_is_destroyed() => WithCopies((copies, template) =>
    {
        var copy = copies.Spawn(template)!.go;
        copies.Recycle(null, copy, "attached");
        Assert.False(copy.IsActiveInScene);
        Stage.Pass(29);
        Assert.Equal("attached", copies.Spawn(template)!.obj);

        copies.Recycle(null, copy);
        Stage.Pass(29);
        Assert.False(copy == null);
        Stage.Pass(3);
        Assert.True(copy == null);
    });

    [Fact]
    public void The_timed_pool_unloads_one_expired_item_every_five_seconds() => Stage.Run(() =>
    {
        List<string> unloaded = [];
        foreach (var (path, lifeTime) in new[] { ("a", 1), ("b", 1), ("kept", -1), ("default", 0) })
        {
            ResourceMgr.UnloadToPool(
                path, new SceneObject(path), lifeTime, () => unloaded.Add($"{path} {MathF.Round(Clock.RealTime / 5) * 5}"));
        }

        Stage.Pass(26);
        Assert.Equal(["a 5", "b 10"], unloaded);
        Stage.Pass(15);

        Assert.StartsWith("default", unloaded[^1]);
        Assert.Equal("kept", ResourceMgr.LoadSceneObject("kept").Alive?.Name);
    });

    [Fact]
    public void Requests_for_a_player_share_one_query_and_its_answer_is_valid_for_a_minute() => Modules.Run(() =>
    {
        var names = new Names();
        names.Init();
        List<string?> got = [];
        names.RequestInfo<string>(7, got.Add);
        names.RequestInfo<string>(7, got.Add);
        names.CancelResponder(names.RequestInfo<string>(7, got.Add), 7);
        Stage.Until(() => names.Asked.Count > 0);
        Stage.Pass(3);
        names.Answer(7, "Ann");

        Stage.Pass(59);
        names.RequestInfo<string>(7, got.Add);
        Assert.Equal([7], names.Asked);
        Stage.Pass(1.1f);
        names.RequestInfo<string>(7, got.Add);
        Stage.Pass(1.1f);

        Assert.Equal(["Ann", "Ann", "Ann"], got);
        Assert.Equal([7, 7], names.Asked);
    });

    [Fact]
    public void A_pending_player_request_is_answered_after_a_reconnect() => Modules.Run(() =>
    {
        var names = new Names();
        names.Init();
        string? got = null;
        names.RequestInfo<string>(7, name => got = name);
        Stage.Until(() => names.Asked.Count == 1);

        names.Init();
        Stage.Until(() => names.Asked.Count == 2);
        names.Answer(7, "Ann");

        Assert.Equal("Ann", got);
    });

    [Fact]
    public void A_full_cache_evicts_the_least_recently_used_player() => Modules.Run(() =>
    {
        var names = new Names();
        for (int id = 1; id <= BasePlayerInfoCachePool.CacheSize; id++) names.Answer(id, $"{id}");
        Stage.Step();
        names.RequestInfo<string>(1, _ => { });

        names.Answer(99, null);

        Assert.Equal(("1", null), (names.GetCacheInfo<string>(1, out _), names.GetCacheInfo<string>(2, out bool secondFailed)));
        Assert.Null(names.GetCacheInfo<string>(99, out bool lastFailed));
        Assert.False(secondFailed);
        Assert.True(lastFailed);
    });

    static void WithCopies(Action<ObjectPoolManager, SceneObject> test) => Modules.Run(() =>
    {
        ObjectCache<ObjectCacheInfo>.Clear(isClearStrong: true);
        test(new ObjectPoolManager(), new SceneObject("Coin"));
    });

    sealed class Names : BasePlayerInfoCachePool
    {
        public List<long> Asked { get; } = [];

        public void Answer(long player, string? name) => UpdateUserInfoCache(player, typeof(string), (typeof(string), name));

        protected override void SendRequestImpl(long playerID) => Asked.Add(playerID);
        protected override void RegistAckImpl() { }
        protected override void UnregistAckImpl() { }
    }
}
