namespace Protocol.Tests;

[CollectionDefinition(DisableParallelization = true)]
public sealed class RegistryCollection;

[Collection(typeof(RegistryCollection))]
public class RegistryTests
{
    public RegistryTests() => PType.RegisterAll();

    [Theory]
    [InlineData("HeartBeatReq", 1241063862)]
    [InlineData("PlayerInfoAck", 4250125462)]
    [InlineData("LandInfo", 3791312701)]
    [InlineData("R8Quest", 3169253228)]
    [InlineData("R8SoldierData", 3383273918)]
    [InlineData("R8UnionGift", 284826729)]
    [InlineData("UnionTechR8", 1584588283)]
    [InlineData("UnionTechDonateR8Ack", 864755675)]
    [InlineData("R8ChestNtf", 886853)]
    [InlineData("R8QuestsNtf", 2062849613)]
    [InlineData("UnionTechDonateR8Req", 865047680)]
    [InlineData("R8Soldier", 335948972)]
    [InlineData("KorvNews", 1246261432)]
    [InlineData("KorvNewsNtf", 3158851560)]
    public void A_class_has_the_id_known_to_the_servers(string name, uint id) =>
        Assert.Equal((id, name), (PType.MsgName2ID(name), PType.InstantiateMsg(id).GetType().Name));

    [Fact]
    public void Every_message_has_an_id_of_its_own_and_no_enumeration_has_one()
    {
        var classes = typeof(PType).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(IMessage))).ToArray();

        Assert.Equal(classes.Length, PType.MsgNameID.Count);
        Assert.All(classes, type => Assert.Same(type, PType.MsgID2Type(PType.MsgName2ID(type.Name))));
        Assert.Throws<KeyNotFoundException>(() => PType.MsgName2ID(nameof(ErrCode)));
    }

    [Fact]
    public void Each_table_holds_its_messages_and_the_records_that_they_carry()
    {
        (Action Fill, Type Member)[] tables =
        [
            (Hotload_login.Initlize, typeof(HeartBeatAck)), (Hotload_ack.Initlize, typeof(PlayerInfoAck)),
            (Hotload_ntf.Initlize, typeof(AssetNtf)), (Hotload_req.Initlize, typeof(QuestInfoReq)),
        ];
        foreach (var (fill, member) in tables)
        {
            PType.MsgIDType.Clear();
            fill();

            var held = PType.MsgIDType.Values.ToHashSet();
            var messages = held.Where(type => type.Name[^3..] is "Ack" or "Ntf" or "Req");
            Assert.Contains(member, held);
            Assert.Empty(messages.SelectMany(RecordsOf).Except(held));
        }

        foreach (var (fill, _) in tables) fill();
        Hotload_struct.Initlize();
    }

    [Fact]
    public void A_frame_body_is_the_id_and_then_the_fields()
    {
        byte[] body = new HeartBeatReq { clientTS = 1 }.ToBody(new CodedOutputStream()).ToArray();

        Assert.Equal(Samples.Bytes("B6 21 F9 49 08 01"), body);
        Assert.Equal(1, Assert.IsType<HeartBeatReq>(Messages.FromBody(body)).clientTS);
        Assert.Throws<InvalidProtocolBufferException>(() => Messages.FromBody([1, 2, 3, 4]));
        Assert.Throws<InvalidProtocolBufferException>(() => Messages.FromBody([1]));
    }

    static IEnumerable<Type> RecordsOf(Type message) => message.GetProperties()
        .Select(field => field.PropertyType)
        .Select(type => type.IsGenericType ? type.GetGenericArguments()[^1] : type)
        .Where(type => type.IsAssignableTo(typeof(IMessage)));
}
