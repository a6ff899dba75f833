/*
 * Models a client's cache, so that a test can compare what a long-running client believes with
 * what a new one is told. Hear walks through each message, stores the records whose class is
 * listed in kept, and then applies the messages that merely change or remove stored records.
 * DifferencesFrom writes the facts of two models as text for the same moment and returns those
 * that don't match. Messages must be heard in the order of their arrival, since a later record
 * replaces an earlier one with the same key.
 */
using System.Collections;

namespace LocalServer.Tests;

/// <summary>
/// The data that a client caches from messages: the latest record of each object, regardless of which message contained it. Everything else
/// is requested again before it is shown.
/// </summary>
sealed class ClientModel
{
    const int TrainingSpeed = 51013;

    /// <summary>For each cached class: how to identify a record, and what the client shows for it at a given time.</summary>
    static readonly Dictionary<Type, (Func<object, object> KeyOf, Func<object, Moment, object?> Read)> kept = new[]
    {
        Keep<Asset>(own => (own.typ, own.ID), (own, at) => Amount(own, at.Now)),
        Keep<HeroData>(hero => hero.heroId, (hero, _) => (
            hero.level, hero.exp, hero.steps, hero.awake, hero.power, hero.soldierLimit, hero.SymbiontMajor,
            string.Join(' ', hero.equips))),
        Keep<Lineup>(lineup => lineup.id, (lineup, _) => (
            lineup.state, lineup.powerMax, lineup.combatPowerMax, lineup.recoverTime,
            string.Join(' ', lineup.heroes.Select(hero => hero.heroID)),
            string.Join(' ', lineup.soldiers.Where(kind => kind.Value > 0).OrderBy(kind => kind.Key)))),
        Keep<HeroSlgCampData>(_ => "", (batch, at) => (batch.FinishTime, ReserveOf(batch, at))),
        Keep<VipInfo>(_ => "", (vip, _) => vip),
        Keep<Technology>(tech => tech.type, (tech, _) => tech),
        Keep<Buff>(buff => buff.ID, (buff, _) => buff),
        Keep<Quest>(task => task.cfgID, (task, _) => task),
        Keep<DepotRes>(depot => depot.ID, (depot, at) =>
        {
            // CurValue was right when the record arrived, so the growth since then is added: 10
            // with 0.5 per second, told 20 s ago, makes 20. Only the rough level is compared, as
            // two models that were told at different times may differ slightly in the amount.
            double stored = depot.CurValue + depot.ValPerSec * (at.Now - at.Told) / 1000;
            return (depot.MaxValue, stored < 1 ? "empty" : stored < depot.MaxValue ? "in use" : "full");
        }),
        Keep<OnlineReward>(_ => "", (gift, _) => gift),
        Keep<UnionHelpInfo>(ask => ask.ID, (ask, _) => ask.playerID),
        Keep<HeroAltarData>(_ => "", (altar, _) => altar),
        Keep<Actv>(run => run.actvID, (run, _) => (run.cfgID, run.state)),
        Keep<ItemStoreItem>(offer => offer.cfgID, (offer, _) => offer.times),
        Keep<GiftInfo>(pack => pack.id, (pack, _) => (pack.Bought, pack.cyBought)),
        Keep<TreasureBoxInfo>(box => box.ID, (box, _) => box.openTime),
        Keep<R8UnionGift>(gift => gift.giftID, (gift, _) => gift),
        Keep<UnionPropNtf>(_ => "", (bonuses, _) => string.Join(' ', bonuses.propMap.OrderBy(one => one.Key))),
    }.ToDictionary();

    /// <summary>
    /// A record is the object from the message itself, not a copy, so Hear's later changes act on
    /// it directly. Keys are boxed, and a boxed int never equals a boxed long: look a record up
    /// with the very type that its KeyOf returns.
    /// </summary>
    readonly Dictionary<(Type Kind, object Key), (object Record, long Told)> facts = [];
    string properties = "";
    double speed = 1;

    public void Hear(IEnumerable<IMessage> messages, long now)
    {
        foreach (var message in messages)
        {
            if (message is UnionHelpListAck asks)
            {
                // The answer replaces the list. It includes the player's own request for help, of which there is no notice, so ignore that.
                Forget<UnionHelpInfo>([.. facts.Keys.Where(fact => fact.Kind == typeof(UnionHelpInfo)).Select(fact => (long)fact.Key)]);
                // Must happen before Walk, which would otherwise store these entries.
                asks.infos.RemoveAll(ask => ask.playerID < NeighbourFeature.FirstId);
            }

            // Comes before the changes below, so that they have the last word on a record that the
            // same message contains.
            Walk(message, now);
            // Property maps hold bare numbers, which Walk passes over. Each map replaces the
            // former one completely.
            if (message is PropNtf changed) StoreProperties(changed.propMap);
            if (message is PropAck all) StoreProperties(all.propMap);
            // This answer and the next ones only name a record, and the client adjusts its own.
            // RecordOf throws if the client was never told of that record, which fails the test.
            if (message is GetQuestRewardAck { errCode: ErrCodeSuccess } done)
                RecordOf<Quest>(done.cfgId).state = QuestStateReward;
            if (message is ReceiveGiftAck opened)
                foreach (long id in opened.giftIDs) RecordOf<R8UnionGift>(id).isRewarded = true;
            if (message is ItemStoreBuyAck bought) RecordOf<ItemStoreItem>(bought.itemId).times = bought.count;
            if (message is BuffDeleteNtf ended) Forget<Buff>(ended.ids);
            if (message is UnionHelpDelNtf over) Forget<UnionHelpInfo>(over.ids);
            if (message is UnionHelpAck helped) Forget<UnionHelpInfo>(helped.IDs);
        }
    }

    /// <summary>Drops what the client clears before it requests everything again.</summary>
    public void ResetForReconnect() =>
        Forget<Buff>([.. facts.Keys.Where(fact => fact.Kind == typeof(Buff)).Select(fact => (long)fact.Key)]);

    /// <summary>The number of reserve soldiers that the main screen shows.</summary>
    public long Reserve(long now) => ReserveOf(RecordOf<HeroSlgCampData>(""), new(now, now, speed));

    /// <summary>Returns every fact that would be different after a new login, with both values.</summary>
    public IEnumerable<string> DifferencesFrom(ClientModel fresh, long now)
    {
        // Goes through what the new client knows. Facts that only this model has are looked at
        // further down, and just for two classes.
        foreach (var (fact, record) in fresh.facts)
        {
            string right = Write(fact.Kind, record, fresh, now);
            // Each side is written with its own training speed and time of receipt, but for the
            // same present.
            string believed = facts.TryGetValue(fact, out var own) ? Write(fact.Kind, own, this, now) : "nothing";
            // An asset with the amount 0 needs no announcement: not knowing it comes to the same.
            bool isNothing = record.Record is Asset { val: 0 } && believed == "nothing";
            if (right != believed && !isNothing)
                yield return $"{fact.Kind.Name} {fact.Key}: {believed}\n  is {right}";
        }

        // Facts that are announced one by one must also be revoked.
        var taken = facts.Keys.Except(fresh.facts.Keys).Where(fact => fact.Kind == typeof(Buff) || fact.Kind == typeof(UnionHelpInfo));
        foreach (var fact in taken)
            yield return $"{fact.Kind.Name} {fact.Key} no longer exists";

        if (fresh.properties != properties)
            yield return $"Properties: {properties}\n  are {fresh.properties}";
    }

    /// <summary>
    /// Wraps typed functions so that all classes fit into one table. The casts hold because Walk
    /// looks up a record by its exact runtime type.
    /// </summary>
    static KeyValuePair<Type, (Func<object, object>, Func<object, Moment, object?>)> Keep<T>(
        Func<T, object> keyOf, Func<T, Moment, object?> read) =>
        new(typeof(T), (record => keyOf((T)record), (record, at) => read((T)record, at)));

    static string Write(Type kind, (object Record, long Told) fact, ClientModel knower, long now)
    {
        return Text(kept[kind].Read(fact.Record, new(now, fact.Told, knower.speed)));
    }

    /// <summary>
    /// The order of the cases matters, as a string is also an IEnumerable. Messages are written
    /// property by property, so equal content gives equal text. Tuples reach the last case, where a
    /// list inside would show only its type name. That is why the entries in kept join their lists
    /// into strings first.
    /// </summary>
    static string Text(object? value) => value switch
    {
        string text => text,
        IMessage message => $"{{ {string.Join(", ", PartsOf(message).Select(part => $"{part.Name} {Text(part.GetValue(message))}"))} }}",
        IEnumerable list => $"[{string.Join(' ', list.Cast<object?>().Select(Text))}]",
        _ => $"{value}",
    };

    /// <summary>Returns the properties that are sent.</summary>
    static IEnumerable<System.Reflection.PropertyInfo> PartsOf(IMessage message) =>
        message.GetType().GetProperties().Where(part => part.CanWrite);

    /// <summary>
    /// The division drops fractions, so only full intervals count: 10 with a growVal of 2 per 1000
    /// ms is 16 after 3500 ms. An amount that is already at or above growMax is returned as it is,
    /// not cut down.
    /// </summary>
    static long Amount(Asset own, long now) => own.grow is { durationMs: > 0, growVal: > 0 } grow && own.val < grow.growMax
        ? Math.Min(grow.growMax, own.val + Math.Max(0, now - grow.lastGrowTs) / grow.durationMs * grow.growVal)
        : own.val;

    /// <summary>Includes the soldiers that the client itself has counted as finished since the message.</summary>
    static long ReserveOf(HeroSlgCampData batch, Moment at)
    {
        // Without a finish time nothing is in training, and the count is final.
        if (batch.FinishTime == 0) return batch.CurCount;

        // FinishTime is in seconds, and a soldier takes 2000 ms at speed 1. With 30 s to go, 15
        // are left; of a Process of 40, 25 are then finished. If CurCount is 100 and ProcessCount
        // 20, the result is 100 + 25 - 20 = 105. Rounding up keeps a soldier who is still in
        // training from being counted.
        double left = Math.Max(0, batch.FinishTime * 1000 - at.Now) / (2000 / at.Speed);
        return Math.Max(0, batch.CurCount + Math.Max(0, batch.Process - (long)Math.Ceiling(left)) - batch.ProcessCount);
    }

    void Forget<T>(List<long> ids)
    {
        foreach (long id in ids) facts.Remove((typeof(T), id));
    }

    T RecordOf<T>(object key) => (T)facts[(typeof(T), key)].Record;

    void StoreProperties(Dictionary<int, double> values)
    {
        // Sorted, so that two maps with the same values give the same text in whatever order they
        // were filled.
        properties = string.Join(' ', values.OrderBy(one => one.Key));
        // The value counts in ten-thousandths: 5000 gives a speed of 1.5, and a missing property
        // gives 1.
        speed = 1 + values.GetValueOrDefault(TrainingSpeed) / 10000;
    }

    void Walk(object? thing, long now)
    {
        // Enumerating a dictionary gives pairs of key and value, which are neither lists nor
        // messages, so the records in them would be missed.
        if (thing is IDictionary map) thing = map.Values;
        if (thing is IEnumerable list and not string)
        {
            foreach (object? item in list) Walk(item, now);
        }
        else if (thing is IMessage message)
        {
            if (kept.TryGetValue(thing.GetType(), out var way))
                facts[(thing.GetType(), way.KeyOf(thing))] = (thing, now);
            // Goes on into the parts even if the message itself was stored, as it may contain
            // further records. Null and plain values end the recursion.
            foreach (var part in PartsOf(message)) Walk(part.GetValue(message), now);
        }
    }

    /// <param name="Told">When the client received the record.</param>
    readonly record struct Moment(long Now, long Told, double Speed);
}
