namespace Vela.Client;

public partial class CRoleObject
{
    /// <summary>The skins of its companions. No table of the server fills it yet.</summary>
    public MarkAppearanceRecordData markAppearanceRecordData { get; } = new();
}
