namespace Vela.Server;

public sealed partial class GuildHall // the fire: hens are roasted and eaten there, and taste better when somebody dances
{
    const int Supper = 18042;
    /// <summary>Each coin for the dancer brings so many percent, up to so many coins.</summary>
    const int PercentForDance = 10, MostDances = 10;

    int _dances, _dancedOn;

    int Dances => _dancedOn == World.Today ? _dances : 0;

    internal void Eat(Player player)
    {
        player.TakeSupper(Supper, 1 + Dances * PercentForDance / 100f);
        Notify(HallNotice.Ate, new WideStr(player.Name));
    }

    /// <summary>Somebody has paid the dancer.</summary>
    internal void Dance(Player player, Npc dancer)
    {
        (_dances, _dancedOn) = (Math.Min(Dances + 1, MostDances), World.Today);
        dancer.Object.Set("AwardNum", _dances);
        Notify(HallNotice.Danced, new WideStr(player.Name), _dances * PercentForDance);
    }
}

public partial class Player // at the fire of its guild
{
    const string RoastEffect = "roast", Roasted = "BBQChickTimes", EatenToday = "DailyBBQChickTimes";

    [NewDay]
    void GetHungry() => Object.Set(EatenToday, 0);

    /// <summary>One at a time. The player is told why not.</summary>
    bool MayRoast()
    {
        if (Hall is null)
            Notify(HallNotice.NoFire);
        else if (Object.Int(Roasted) > 0 || Object.Int(EatenToday) >= World.Guilds.Constant("DailyBBQChickTimes"))
            Notify(HallNotice.EnoughRoast);
        else
            return true;
        return false;
    }

    void Roast() => Object.Set(Roasted, 1);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, CS_GUILD_DINE.CS_GUILD_DINE_CHICK)]
    void EatRoast(ValueList args)
    {
        if (Object.Int(Roasted) <= 0 || Hall is not { } hall)
            return;
        // A hen counts when it is eaten: with the last one of the day roasted, clients still offer it.
        Object.Set(EatenToday, Object.Int(EatenToday) + 1);
        Object.Set(Roasted, Object.Int(Roasted) - 1);
        hall.Eat(this);
    }

    internal void TakeSupper(int reward, float rate)
    {
        AddExp(Amounts(World.Tables.Get<RewardData>().GetTemplate(reward)!.Exp, rate * Level).Values.Sum());
        AddBuff("refreshed");
    }
}
