namespace Vela.Client;

public static partial class MessageDefine
{
    /// <summary>A mail as far as the client knows it: the list tells who sent it and when, reading it the rest. Flags are 1 for yes.</summary>
    public sealed class MailData
    {
        /// <summary>Its id on the server.</summary>
        public string index = "";
        public string sender = "";
        /// <summary>In seconds; it goes when it is as old as <see cref="existTime"/>.</summary>
        public long existTime, sendTime;
        public int type;
        /// <summary>The key of its title, and that of its text with the words that it takes, after commas.</summary>
        public string title = "", text = "";
        /// <summary>What comes with it: "CapitalCopper:50,…" and "200001:3,…".</summary>
        public string capital = "", items = "";
        public int isRead, hasAttachment, isReceived, isSelect;
        /// <summary>The row that shows it now.</summary>
        public UICommonBind? mailComBind;

        public bool HoldsThings => hasAttachment == 1 && isReceived == 0;
    }
}
