namespace Vela.Server;

public partial class Player // its picture
{
    const int ChangePhoto = 1;

    /// <summary>One of the game's for its sex, or one that a player has uploaded here.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, ChangePhoto)]
    void OnChangePhoto(ValueList args)
    {
        const int photoAnswer = 0, gamesOwn = 0, good = 1, refused = 2;
        var photo = args.GetString(2, "");
        var isGood = args.GetInt32(1, -1) == gamesOwn
            ? PersonalSettingPanel.IconsOf(ConstantText($"SystemIcon{Object.Int("Sex")}")).Contains(photo)
            : World.Uploads.Has(photo);
        if (isGood)
        {
            Object.Set("HeadPhoto", photo);
            TellFriends();
        }
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PHOTO_SIGN, photoAnswer, isGood ? good : refused);
    }
}
