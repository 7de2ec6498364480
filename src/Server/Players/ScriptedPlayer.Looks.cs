namespace Vela.Server;

public sealed partial class ScriptedPlayer // what some of them are known by
{
    const int Wheel = 13001, Cape = 13101;

    /// <summary>Archers and mages have raised theirs already.</summary>
    protected override int Horse => (Object.Int("Job") % 10) switch { 4 => 3502, 5 => 3503, _ => base.Horse };

    void DressUp()
    {
        switch (Name)
        {
            case "Isolde": // has been round once, and says that it didn't hurt
                Object.Set("RebirthShowId", Wheel);
                Object.Set("Job", Object.Int("Job") % PerRebirth + PerRebirth);
                break;
            case "Bram":
                Object.Set("Cloth", Cape);
                break;
        }
    }
}
