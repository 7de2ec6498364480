namespace Vela.Client;

/// <summary>The first cub that the player has won over is seen from near, and then he hears what it needs.</summary>
[OfRole]
static class FirstPet
{
    const double SecondsToCome = 5;

    static double _expectedUntil;

    /// <summary>The player holds out a trout.</summary>
    public static void Expect() => _expectedUntil = Clock.RealTime + SecondsToCome;

    /// <summary>It has come. The role's other ones do so with each scene, and nobody makes much of that.</summary>
    public static void Meet(PetData pet, int count)
    {
        if (Clock.RealTime > _expectedUntil || count > 1 || pet.Kind is not { } kind)
            return;
        _expectedUntil = 0;
        CommonShowPanel.Show(new()
        {
            modelID = kind.Only,
            resourcePath = UtilTools.GetResourceAssetPath((ushort)kind.Only),
            strName = pet.petName,
            strDesc = Local("PetIsNew"),
            strBtnName = Local("PetCome"),
            time = 20,
            fightValue = pet.petBattleAbility,
            clickAction = static () => SystemText.ShowNoneSystemText("PetSteps", 2),
        });
    }
}
