namespace LocalServer;

/// <summary>The public information about an alliance.</summary>
/// <param name="Flag">Packed into one number, as in messages.</param>
/// <param name="Language">Number of the language, as in <see cref="CNationFlag.IndexID"/>.</param>
sealed record AllianceCard(long Id, string Tag, string Name, uint Flag, int Language)
{
    /// <summary>The text with which the alliance introduces itself.</summary>
    public string Manifesto { get; init; } = "";

    /// <summary>Returns the alliance as the owner of something on the map.</summary>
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
