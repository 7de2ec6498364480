namespace Vela.Client;

/// <summary>What a pet of some character brings home from a journey.</summary>
public sealed class PetTravelTpl : ITemplate<byte>
{
    public byte ID;
    /// <summary>Where it goes.</summary>
    public int MapID;
    /// <summary>A <see cref="Client.PetCharacter"/>.</summary>
    public int PetCharacter;
    /// <summary>The reward.</summary>
    [TemplateStrPool] public string sDropID = "";
    /// <summary>How many minutes it takes.</summary>
    public byte Time;

    public int Reward => TemplateUtilTools.IntParse(sDropID);

    public byte GetKey() => ID;
}

public sealed class PetTravelData : TemplateDict<byte, PetTravelTpl>
{
    readonly List<int> mapIDs = [];
    readonly Dictionary<(int Map, int Character), PetTravelTpl> dic_petTravel_map = [];

    protected override void OnRowFinished(PetTravelTpl template)
    {
        if (!mapIDs.Contains(template.MapID))
            mapIDs.Add(template.MapID);
        dic_petTravel_map[(template.MapID, template.PetCharacter)] = template;
    }

    public PetTravelTpl? Find(int map, int character) => dic_petTravel_map.GetValueOrDefault((map, character));

    /// <summary>Where pets can go, in the table's order.</summary>
    public static IReadOnlyList<int> GetMaps() => TemplateManager.GetTemplateData<PetTravelData>().Alive()?.mapIDs ?? [];
    public static PetTravelTpl? GetTplByMapIDandCha(int map, int character) => TemplateManager.GetTemplateData<PetTravelData>()?.Find(map, character);
}

/// <summary>What a journey is like before a pet is chosen for it.</summary>
public sealed class PetTravelPreviewTpl : ITemplate<byte>
{
    public byte MapID;
    /// <summary>The reward to show.</summary>
    public int Preview;
    /// <summary>In minutes.</summary>
    public int Time;

    public byte GetKey() => MapID;
}

public sealed class PetTravelPreviewData : TemplateDict<byte, PetTravelPreviewTpl>
{
    public static PetTravelPreviewTpl? GetTpl(int map) => TemplateManager.GetTemplateData<PetTravelPreviewData>()?.GetTemplate((byte)map, allowNull: true);
}
