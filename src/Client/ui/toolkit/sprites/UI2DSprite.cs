namespace Client.Toolkit; public partial class UI2DSprite : UIBasicSprite;
