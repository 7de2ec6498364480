namespace Vela.Client;

/// <summary>A look that the role has.</summary>
public sealed class FashionUnLockRecordItem(RecordItem values) : IRecordItem
{
    public RecordItem Values => values;

    public int id => values.GetInt32(0, 0);
    /// <summary>A <see cref="FashionType"/>.</summary>
    public int type => values.GetInt32(1, 0);
    /// <summary>In milliseconds of the server's clock.</summary>
    public long unlockTime => values.GetInt64(2, 0);
    /// <summary>For how many milliseconds; 0 for ever.</summary>
    public long validTime => values.GetInt64(3, 0);
}

/// <summary>The looks that the role has.</summary>
public sealed class FashionUnLockRecordData : RecordData<int, FashionUnLockRecordItem>
{
    /// <summary>Called with each new row.</summary>
    public UserDelegate addCallback { get; } = new();

    public FashionUnLockRecordData() : base(columns: 4, static values => new(values)) => RegistCallback((mode, _, look) =>
    {
        if (mode == RecordMode.ADD)
            addCallback.ExecuteCalls([look]);
    });

    public bool CheckFashionActive(int id) => HasKey(id);
    public FashionUnLockRecordItem? GetFashionItem(int id) => GetValue(id);
    public FashionUnLockRecordItem? GetItem(int id) => GetValue(id);
}
