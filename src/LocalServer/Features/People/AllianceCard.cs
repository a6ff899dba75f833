namespace LocalServer;

/// <summary>What everybody may know of an alliance.</summary>
/// <param name="Flag">Packed, as flags travel.</param>
/// <param name="Language">The number that its row of <see cref="CNationFlag"/> stands for.</param>
sealed record AllianceCard(long Id, string Tag, string Name, uint Flag, int Language)
{
    /// <summary>What it says about itself.</summary>
    public string Manifesto { get; init; } = "";

    /// <summary>The alliance as the owner of something on the map.</summary>
    public OwnerInfo ToOwner() => new()
    {
        ID = Id,
        type = OwnerTypeUnionOwner,
        name = Name,
        unionNickName = Tag,
        unionFlag = Flag,
        unionID = Id,
    };

    public UnionSimpleInfo ToBrief() => new() { unionID = Id, name = Name, nickName = Tag, flag = Flag };
}
