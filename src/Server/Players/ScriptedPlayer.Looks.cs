namespace Vela.Server;

public sealed partial class ScriptedPlayer // what some of them are known by
{
    const int Wheel = 13001, Cape = 13101;

    void DressUp()
    {
        switch (Name)
        {
            case "Isolde": // has been round once, and says that it didn't hurt
                Object.Set("RebirthShowId", Wheel);
                break;
            case "Bram":
                Object.Set("Cloth", Cape);
                break;
            case "Wen": // this month, anyway
                Object.SetWide("MarryName", "Oskar");
                break;
            case "Oskar":
                Object.SetWide("MarryName", "Wen");
                break;
        }
    }
}
