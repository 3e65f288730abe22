-- Sample data for development: a catalog of real, older books, and invented readers with their
-- libraries, clubs and chats. Each reader signs in with the password "reading-lamp".
--
-- Every day counts back from the day of loading. An id is the md5 of what the row is called, so that
-- tests can name a book by its title and a reader by their username.

create function pg_temp.id_of(p_name text) returns uuid language sql immutable as $$
  select md5(p_name)::uuid
$$;

-- A number from 0 to p_count - 1 that looks random and is the same in every load.
create function pg_temp.pick(p_key text, p_count int) returns int language sql immutable as $$
  select ('x' || left(md5(p_key), 7))::bit(28)::int % p_count
$$;

create function pg_temp.days_ago(p_days numeric) returns timestamptz language sql stable as $$
  select now() - p_days * interval '1 day'
$$;


-- Catalog

-- The subtitle stands behind a colon. Several authors are divided by semicolons.
create temporary table sample_works (
  full_title text,
  authors text,
  first_published_year int,
  first_publisher text,
  pages int,
  genres text,
  subjects text,
  description text,
  original_language text,
  original_title text,
  title text generated always as (split_part(full_title, ': ', 1)) stored,
  id uuid generated always as (md5(split_part(full_title, ': ', 1))::uuid) stored
);

insert into sample_works (
  full_title, authors, first_published_year, first_publisher, pages, genres, subjects, description
) values
  -- The nineteenth century in England
  ('Sense and Sensibility', 'Jane Austen', 1811, 'T. Egerton', 374, 'classics romance', 'Sisters, Marriage, Inheritance', 'Two sisters lose their home and, in turn, their hearts. One hides everything she feels; the other hides nothing.'),
  ('Pride and Prejudice', 'Jane Austen', 1813, 'T. Egerton', 392, 'classics romance humor', 'Sisters, Marriage, English countryside', 'Elizabeth Bennet prides herself on seeing through people. Mr Darcy takes rather longer to see through.'),
  ('Mansfield Park', 'Jane Austen', 1814, 'T. Egerton', 464, 'classics romance', 'Country houses, Cousins, Theatre', 'A poor cousin grows up in a great house and watches, more closely than anyone notices, how its children go astray.'),
  ('Emma', 'Jane Austen', 1815, 'John Murray', 448, 'classics romance humor', 'Matchmaking, English villages, Friendship', 'Emma Woodhouse arranges everybody''s marriage but her own, and is wrong about nearly all of them.'),
  ('Northanger Abbey', 'Jane Austen', 1817, 'John Murray', 240, 'classics romance humor', 'Bath, Gothic novels, Country houses', 'Catherine Morland has read too many novels and expects a skeleton behind every curtain.'),
  ('Persuasion', 'Jane Austen', 1817, 'John Murray', 250, 'classics romance', 'Second chances, Navy, Bath', 'Eight years ago Anne Elliot was talked out of marrying a sailor. Now he is back, and a captain.'),
  ('Jane Eyre', 'Charlotte Brontë', 1847, 'Smith, Elder & Co.', 532, 'classics romance', 'Governesses, Country houses, Orphans', 'A governess with nothing but her own mind comes to a house where somebody laughs behind a locked door.'),
  ('Shirley', 'Charlotte Brontë', 1849, 'Smith, Elder & Co.', 624, 'classics historical_fiction', 'Yorkshire, Mills, Friendship', null),
  ('Villette', 'Charlotte Brontë', 1853, 'Smith, Elder & Co.', 573, 'classics romance', 'Teachers, Loneliness, Brussels', 'Lucy Snowe takes a post in a foreign school and tells her story, though never quite all of it.'),
  ('Wuthering Heights', 'Emily Brontë', 1847, 'T. C. Newby', 353, 'classics romance horror', 'Moors, Revenge, Yorkshire', 'Two houses on the moor, two generations, and a love that behaves like bad weather.'),
  ('Agnes Grey', 'Anne Brontë', 1847, 'T. C. Newby', 224, 'classics', 'Governesses, Yorkshire', 'A clergyman''s daughter goes out to teach, and meets children whom nobody has ever told to stop.'),
  ('The Tenant of Wildfell Hall', 'Anne Brontë', 1848, 'T. C. Newby', 492, 'classics romance', 'Marriage, Alcoholism, Independence', 'A young widow moves into a ruined hall with her son and tells nobody why. Her diary does.'),
  ('The Pickwick Papers', 'Charles Dickens', 1837, 'Chapman & Hall', 801, 'classics humor', 'Travel, Clubs, Friendship', 'Four gentlemen set out to study mankind and mostly meet innkeepers, cheats and one incomparable servant.'),
  ('Oliver Twist', 'Charles Dickens', 1838, 'Richard Bentley', 554, 'classics', 'Orphans, London, Crime', 'A workhouse boy asks for more and ends up among London''s pickpockets.'),
  ('Nicholas Nickleby', 'Charles Dickens', 1839, 'Chapman & Hall', 816, 'classics humor', 'Schools, Theatre, London', 'A young man with a temper takes on a dreadful school, a wicked uncle and a company of strolling actors.'),
  ('The Old Curiosity Shop', 'Charles Dickens', 1841, 'Chapman & Hall', 576, 'classics', 'Grandfathers, Gambling, Journeys', 'An old man gambles away his shop, and his granddaughter leads him out of the city on foot.'),
  ('Barnaby Rudge: A Tale of the Riots of Eighty', 'Charles Dickens', 1841, 'Chapman & Hall', 744, 'classics historical_fiction', 'London, Riots', null),
  ('A Christmas Carol', 'Charles Dickens', 1843, 'Chapman & Hall', 104, 'classics fantasy', 'Christmas, Ghosts, Misers', 'One miser, four ghosts, one night. It takes about as long to read as the goose takes to roast.'),
  ('Martin Chuzzlewit', 'Charles Dickens', 1844, 'Chapman & Hall', 830, 'classics humor', 'Inheritance, America, Hypocrisy', null),
  ('Dombey and Son', 'Charles Dickens', 1848, 'Bradbury & Evans', 880, 'classics', 'Fathers and daughters, Trade, Railways', 'Mr Dombey wants a son for his firm and overlooks the daughter who loves him.'),
  ('David Copperfield', 'Charles Dickens', 1850, 'Bradbury & Evans', 882, 'classics', 'Orphans, Growing up, Writers', 'Whether David turns out to be the hero of his own life, or whether somebody else does, these pages try to show.'),
  ('Bleak House', 'Charles Dickens', 1853, 'Bradbury & Evans', 1017, 'classics mystery', 'Law, Fog, London', 'A lawsuit has gone on for so long that nobody remembers what it was about, and it has swallowed whole families.'),
  ('Hard Times', 'Charles Dickens', 1854, 'Bradbury & Evans', 321, 'classics', 'Factories, Schools, Circus', 'Facts, facts, nothing but facts: a schoolmaster raises his children by rule and learns what he left out.'),
  ('Little Dorrit', 'Charles Dickens', 1857, 'Bradbury & Evans', 928, 'classics', 'Prisons, Debt, London', 'She was born in the debtors'' prison and goes out to work every day, so that her father need not notice where he lives.'),
  ('A Tale of Two Cities', 'Charles Dickens', 1859, 'Chapman & Hall', 489, 'classics historical_fiction', 'French Revolution, Paris, London', 'London sleeps badly and Paris not at all. Between them travel a doctor, his daughter and two men who look alike.'),
  ('Great Expectations', 'Charles Dickens', 1861, 'Chapman & Hall', 544, 'classics', 'Growing up, Class, Convicts', 'Pip comes into a fortune and is sure he knows whom to thank for it. He is not even close.'),
  ('Our Mutual Friend', 'Charles Dickens', 1865, 'Chapman & Hall', 884, 'classics', 'Thames, Money, Dust', 'A fortune made from dust heaps, a body in the river, and a great many people who are not who they say.'),
  ('The Mystery of Edwin Drood', 'Charles Dickens', 1870, 'Chapman & Hall', 432, 'classics mystery', 'Cathedrals, Unfinished works, Opium', 'Half a murder mystery. The other half went with its author, and readers have argued about it ever since.'),
  ('Vanity Fair: A Novel Without a Hero', 'William Makepeace Thackeray', 1848, 'Bradbury & Evans', 867, 'classics humor historical_fiction', 'Napoleonic wars, Ambition, Class', 'Becky Sharp owns nothing but wit, and spends it freely.'),
  ('The Luck of Barry Lyndon', 'William Makepeace Thackeray', 1844, null, 384, 'classics humor historical_fiction', 'Rogues, Duels, Ireland', null),
  ('Mary Barton', 'Elizabeth Gaskell', 1848, 'Chapman & Hall', 437, 'classics', 'Manchester, Mills, Strikes', 'Work is short, bread is dear, and a mill owner''s son takes a fancy to a weaver''s daughter.'),
  ('Cranford', 'Elizabeth Gaskell', 1853, 'Chapman & Hall', 257, 'classics humor', 'English villages, Widows, Tea', 'A town in possession of ladies, where elegance means economy and nobody mentions either.'),
  ('North and South', 'Elizabeth Gaskell', 1855, 'Chapman & Hall', 521, 'classics romance', 'Mills, Strikes, England', 'A parson''s daughter moves north, dislikes a mill owner on sight and argues with him until neither can stop.'),
  ('Wives and Daughters', 'Elizabeth Gaskell', 1866, 'Smith, Elder & Co.', 679, 'classics romance', 'Stepfamilies, English villages, Unfinished works', 'Molly Gibson''s father marries again, and brings home a stepsister whom everyone falls in love with, Molly included.'),
  ('The Life of Charlotte Brontë', 'Elizabeth Gaskell', 1857, 'Smith, Elder & Co.', 480, 'biography classics nonfiction', 'Writers, Yorkshire, Sisters', 'One novelist tells the life of another, whom she knew, and leaves out what would have hurt the living.'),
  ('Adam Bede', 'George Eliot', 1859, 'William Blackwood and Sons', 624, 'classics', 'English villages, Carpenters, Preaching', 'A carpenter loves a dairymaid, who loves being looked at by the squire.'),
  ('The Mill on the Floss', 'George Eliot', 1860, 'William Blackwood and Sons', 579, 'classics', 'Brothers and sisters, Rivers, Growing up', 'Maggie Tulliver is too clever for her town, too fond of her brother, and lives too near the river.'),
  ('Silas Marner: The Weaver of Raveloe', 'George Eliot', 1861, 'William Blackwood and Sons', 262, 'classics', 'Weavers, Foundlings, English villages', 'A lonely weaver loses his gold and finds a child asleep on his hearth.'),
  ('Romola', 'George Eliot', 1863, 'Smith, Elder & Co.', 688, 'classics historical_fiction', 'Florence, Renaissance', null),
  ('Middlemarch: A Study of Provincial Life', 'George Eliot', 1871, 'William Blackwood and Sons', 838, 'classics literary_fiction', 'Marriage, Doctors, English towns', 'A whole town, seen with so much patience that its mistakes turn into wisdom. Two marriages stand in the middle of it.'),
  ('Daniel Deronda', 'George Eliot', 1876, 'William Blackwood and Sons', 848, 'classics', 'Gambling, Identity, Marriage', 'She stakes her last money at roulette while a stranger watches. Both are about to learn where they belong.'),
  ('The Warden', 'Anthony Trollope', 1855, 'Longman', 203, 'classics humor', 'Barsetshire, Clergy', 'A kind old clergyman draws eight hundred pounds a year for very little work. Then a newspaper does the sums.'),
  ('Barchester Towers', 'Anthony Trollope', 1857, 'Longman', 507, 'classics humor', 'Barsetshire, Clergy, Power', 'Who rules the cathedral: the bishop, the bishop''s wife or the bishop''s chaplain? Nobody suspects the bishop.'),
  ('Doctor Thorne', 'Anthony Trollope', 1858, 'Chapman & Hall', 560, 'classics romance', 'Barsetshire, Inheritance, Doctors', 'The doctor knows who will inherit a fortune. He would rather that nobody loved his niece for it.'),
  ('Framley Parsonage', 'Anthony Trollope', 1861, 'Smith, Elder & Co.', 533, 'classics', 'Barsetshire, Debt, Clergy', null),
  ('The Small House at Allington', 'Anthony Trollope', 1864, 'Smith, Elder & Co.', 624, 'classics romance', 'Barsetshire, Jilting', null),
  ('The Last Chronicle of Barset', 'Anthony Trollope', 1867, 'Smith, Elder & Co.', 864, 'classics', 'Barsetshire, Clergy, Pride', 'A proud curate is accused of stealing a cheque and cannot remember where he got it.'),
  ('Can You Forgive Her?', 'Anthony Trollope', 1865, 'Chapman & Hall', 848, 'classics romance', 'Pallisers, Marriage, Parliament', null),
  ('Phineas Finn', 'Anthony Trollope', 1869, 'Virtue & Co.', 752, 'classics', 'Pallisers, Parliament, Ireland', null),
  ('The Eustace Diamonds', 'Anthony Trollope', 1873, 'Chapman & Hall', 800, 'classics mystery', 'Pallisers, Jewels, Lies', 'Lizzie Eustace says the diamonds are hers. She says a good many things.'),
  ('The Way We Live Now', 'Anthony Trollope', 1875, 'Chapman & Hall', 776, 'classics', 'Swindlers, London, Finance', 'A great financier arrives in London with a railway to sell. That the railway does not exist troubles only a few.'),
  ('The Duke''s Children', 'Anthony Trollope', 1880, 'Chapman & Hall', 640, 'classics', 'Pallisers, Fathers and sons', null),
  ('The Woman in White', 'Wilkie Collins', 1860, 'Sampson Low', 672, 'classics mystery thriller', 'Asylums, Identity, Inheritance', 'On a midnight road a drawing master meets a woman dressed all in white, and takes the long way to finding out who she is.'),
  ('No Name', 'Wilkie Collins', 1862, 'Sampson Low', 640, 'classics mystery', 'Inheritance, Disguise, Sisters', null),
  ('Armadale', 'Wilkie Collins', 1866, 'Smith, Elder & Co.', 752, 'classics thriller', 'Prophecy, Identity, Poison', null),
  ('The Moonstone', 'Wilkie Collins', 1868, 'Tinsley Brothers', 528, 'classics mystery', 'Jewels, Country houses, Detectives', 'A diamond vanishes from a birthday party. Everyone who was there tells their part, and each knows a little less than they think.'),
  ('Under the Greenwood Tree', 'Thomas Hardy', 1872, 'Tinsley Brothers', 256, 'classics romance', 'Wessex, Musicians', null),
  ('Far from the Madding Crowd', 'Thomas Hardy', 1874, 'Smith, Elder & Co.', 433, 'classics romance', 'Wessex, Farming, Sheep', 'Bathsheba Everdene inherits a farm and three suitors: a shepherd, a neighbour and a soldier.'),
  ('The Return of the Native', 'Thomas Hardy', 1878, 'Smith, Elder & Co.', 426, 'classics', 'Wessex, Heaths, Marriage', 'Eustacia hates the heath, Clym has come home to it, and they marry before talking about it.'),
  ('The Mayor of Casterbridge', 'Thomas Hardy', 1886, 'Smith, Elder & Co.', 445, 'classics', 'Wessex, Secrets, Pride', 'A drunk labourer sells his wife at a fair. Twenty years on he is mayor, sober, and she walks into town.'),
  ('Tess of the d''Urbervilles: A Pure Woman', 'Thomas Hardy', 1891, 'James R. Osgood, McIlvaine & Co.', 518, 'classics', 'Wessex, Injustice, Farming', 'A parson tells a poor man that he comes of a great family. His daughter pays for it.'),
  ('Jude the Obscure', 'Thomas Hardy', 1895, 'James R. Osgood, McIlvaine & Co.', 460, 'classics', 'Wessex, Universities, Marriage', 'A stonemason teaches himself Latin under the walls of a university that will never let him in.'),
  ('Alice''s Adventures in Wonderland', 'Lewis Carroll', 1865, 'Macmillan', 192, 'childrens fantasy classics', 'Dreams, Nonsense, Cats', 'A girl follows a rabbit who is late, and finds a country in which everybody argues and nobody listens.'),
  ('Through the Looking-Glass, and What Alice Found There', 'Lewis Carroll', 1871, 'Macmillan', 208, 'childrens fantasy classics', 'Chess, Nonsense, Mirrors', 'Behind the mirror everything runs backwards, the flowers are rude, and one must run to stay in place.'),
  ('The Hunting of the Snark: An Agony in Eight Fits', 'Lewis Carroll', 1876, 'Macmillan', 83, 'poetry humor childrens', 'Nonsense, Sea voyages', 'A crew of ten and a blank map, in search of something that may, unfortunately, be a Boojum.'),
  ('The Water-Babies', 'Charles Kingsley', 1863, 'Macmillan', 310, 'childrens fantasy classics', 'Chimney sweeps, Rivers', null),
  ('The Princess and the Goblin', 'George MacDonald', 1872, 'Strahan', 241, 'childrens fantasy', 'Goblins, Mines, Princesses', null),
  ('Phantastes', 'George MacDonald', 1858, 'Smith, Elder & Co.', 323, 'fantasy classics', 'Fairyland, Dreams', null),
  ('Black Beauty', 'Anna Sewell', 1877, 'Jarrold & Sons', 255, 'childrens classics', 'Horses, Kindness', 'A horse tells his own life, from the meadow to the London cab rank, and misses very little.'),
  ('Treasure Island', 'Robert Louis Stevenson', 1883, 'Cassell', 292, 'young_adult classics', 'Pirates, Sea voyages, Islands', 'A boy, a map, a one-legged cook. The apple barrel is worth listening from.'),
  ('A Child''s Garden of Verses', 'Robert Louis Stevenson', 1885, 'Longmans, Green', 101, 'poetry childrens', 'Childhood, Bedtime', 'Poems for those who are sent to bed while it is still light.'),
  ('Kidnapped', 'Robert Louis Stevenson', 1886, 'Cassell', 312, 'young_adult historical_fiction classics', 'Scotland, Shipwrecks, Friendship', 'David Balfour is sold to sea by his uncle and walks home across the Highlands with an outlaw.'),
  ('Strange Case of Dr Jekyll and Mr Hyde', 'Robert Louis Stevenson', 1886, 'Longmans, Green', 141, 'horror classics mystery', 'Doubles, London, Science', 'A respectable doctor has left everything to a man nobody can bear to look at.'),
  ('The Master of Ballantrae', 'Robert Louis Stevenson', 1889, 'Cassell', 332, 'historical_fiction classics', 'Scotland, Brothers, Duels', null),
  ('Travels with a Donkey in the Cévennes', 'Robert Louis Stevenson', 1879, 'C. Kegan Paul', 227, 'nonfiction classics humor', 'Walking, France, Donkeys', 'Twelve days, a sleeping sack, an egg-whisk, and Modestine, who will not be hurried.'),
  ('Three Men in a Boat (To Say Nothing of the Dog)', 'Jerome K. Jerome', 1889, 'J. W. Arrowsmith', 208, 'humor classics', 'Thames, Boats, Dogs', 'Three friends who are sure that they are ill row up the river to get better. The tin of pineapple wins.'),
  ('Three Men on the Bummel', 'Jerome K. Jerome', 1900, 'J. W. Arrowsmith', 224, 'humor classics', 'Bicycles, Germany', null),
  ('The Diary of a Nobody', 'George Grossmith; Weedon Grossmith', 1892, 'J. W. Arrowsmith', 176, 'humor classics', 'Diaries, London, Clerks', 'Mr Pooter sees no reason why his diary should not be published. He paints the bath red.'),
  ('The Picture of Dorian Gray', 'Oscar Wilde', 1891, 'Ward, Lock & Co.', 254, 'classics horror', 'Beauty, Portraits, London', 'He stays young; the picture does not. It hangs in the old schoolroom, behind a cloth.'),
  ('The Happy Prince and Other Tales', 'Oscar Wilde', 1888, 'David Nutt', 116, 'short_stories childrens classics', 'Fairy tales, Swallows', 'A golden statue sees too much from its column, and a swallow misses the last warm days to help.'),
  ('The Importance of Being Earnest: A Trivial Comedy for Serious People', 'Oscar Wilde', 1899, 'Leonard Smithers', 76, 'humor classics', 'Plays, Identity, Handbags', 'Two gentlemen are called Ernest, and neither of them is.'),
  ('The Ballad of Reading Gaol', 'Oscar Wilde', 1898, 'Leonard Smithers', 31, 'poetry classics', 'Prisons', null),
  ('Dracula', 'Bram Stoker', 1897, 'Archibald Constable', 418, 'horror classics', 'Vampires, Letters, Transylvania', 'A solicitor travels to a castle to sell a house in London. His client does not appear in the mirror.'),
  ('Carmilla', 'Sheridan Le Fanu', 1872, null, 108, 'horror classics', 'Vampires, Castles', 'A carriage breaks down at the castle, and its pale passenger stays on as a friend.'),
  ('Uncle Silas', 'Sheridan Le Fanu', 1864, 'Richard Bentley', 448, 'horror mystery classics', 'Inheritance, Country houses', null),
  ('The Monk', 'Matthew Lewis', 1796, 'Joseph Bell', 416, 'horror classics', 'Monasteries, Temptation', 'The holiest man in Madrid lasts for about forty pages.'),
  ('The Castle of Otranto', 'Horace Walpole', 1764, null, 110, 'horror classics', 'Castles, Prophecy', 'It begins with a giant helmet falling on the bridegroom, and does not calm down afterwards.'),
  ('The Mysteries of Udolpho', 'Ann Radcliffe', 1794, 'G. G. and J. Robinson', 672, 'horror classics romance', 'Castles, Italy, Orphans', null),
  ('Frankenstein: The Modern Prometheus', 'Mary Shelley', 1818, 'Lackington, Hughes, Harding, Mavor & Jones', 280, 'science_fiction horror classics', 'Science, Responsibility, The Arctic', 'A student makes a living being and runs away from it. It learns to read, and comes to ask him why.'),
  ('The Last Man', 'Mary Shelley', 1826, 'Henry Colburn', 476, 'science_fiction classics', 'Plagues, The future', null),
  ('Waverley: ''Tis Sixty Years Since', 'Walter Scott', 1814, 'Archibald Constable', 528, 'historical_fiction classics', 'Scotland, Jacobites', null),
  ('Rob Roy', 'Walter Scott', 1817, 'Archibald Constable', 464, 'historical_fiction classics', 'Scotland, Outlaws', null),
  ('Ivanhoe: A Romance', 'Walter Scott', 1819, 'Archibald Constable', 496, 'historical_fiction classics', 'Knights, Tournaments, England', 'A disinherited knight rides into the tournament with his visor down. So does somebody else.'),
  ('Confessions of an English Opium-Eater', 'Thomas De Quincey', 1822, 'Taylor and Hessey', 206, 'biography classics nonfiction', 'Opium, London, Dreams', 'It began with toothache and a rainy Sunday in London.'),
  ('On Murder Considered as One of the Fine Arts', 'Thomas De Quincey', 1827, null, 150, 'true_crime humor nonfiction', 'Murder, Essays', 'A lecture to a club of gentlemen who judge murders as others judge paintings.'),
  -- Sherlock Holmes and what else Doyle wrote
  ('A Study in Scarlet', 'Arthur Conan Doyle', 1887, 'Ward, Lock & Co.', 169, 'mystery classics', 'Sherlock Holmes, London, Detectives', 'Dr Watson needs cheap lodgings. The other tenant beats corpses with a stick, in the interest of science.'),
  ('The Sign of the Four', 'Arthur Conan Doyle', 1890, 'Spencer Blackett', 160, 'mystery classics', 'Sherlock Holmes, Treasure, Thames', 'Every year a single pearl arrives by post. This year there is a letter as well.'),
  ('The Adventures of Sherlock Holmes', 'Arthur Conan Doyle', 1892, 'George Newnes', 307, 'mystery short_stories classics', 'Sherlock Holmes, London, Detectives', 'Twelve cases, among them a league of red-headed men, a blue stone in a goose, and one woman who wins.'),
  ('The Memoirs of Sherlock Holmes', 'Arthur Conan Doyle', 1893, 'George Newnes', 279, 'mystery short_stories classics', 'Sherlock Holmes, Detectives', 'A racehorse gone, a dog that kept quiet, and a walk beside a waterfall.'),
  ('The Hound of the Baskervilles', 'Arthur Conan Doyle', 1902, 'George Newnes', 256, 'mystery classics horror', 'Sherlock Holmes, Moors, Curses', 'Beside the dead man, on the moor, there are the footprints of something very large.'),
  ('The Return of Sherlock Holmes', 'Arthur Conan Doyle', 1905, 'George Newnes', 403, 'mystery short_stories classics', 'Sherlock Holmes, Detectives', 'Watson faints when he sees who has come to visit him.'),
  ('The Valley of Fear', 'Arthur Conan Doyle', 1915, 'Smith, Elder & Co.', 306, 'mystery classics', 'Sherlock Holmes, Mines, Codes', null),
  ('His Last Bow', 'Arthur Conan Doyle', 1917, 'John Murray', 305, 'mystery short_stories', 'Sherlock Holmes, Spies', null),
  ('The Case-Book of Sherlock Holmes', 'Arthur Conan Doyle', 1927, 'John Murray', 320, 'mystery short_stories', 'Sherlock Holmes, Detectives', null),
  ('The White Company', 'Arthur Conan Doyle', 1891, 'Smith, Elder & Co.', 400, 'historical_fiction', 'Knights, Archers', null),
  ('The Lost World', 'Arthur Conan Doyle', 1912, 'Hodder & Stoughton', 280, 'science_fiction classics', 'Dinosaurs, Expeditions', 'Professor Challenger says that there are dinosaurs on a plateau in South America. The only way to stop his shouting is to go and look.'),
  -- Wells and the first science fiction
  ('The Time Machine', 'H. G. Wells', 1895, 'William Heinemann', 118, 'science_fiction classics', 'Time travel, The future', 'A man comes late to his own dinner party, lame, dusty and hungry, with two strange flowers in his pocket.'),
  ('The Island of Doctor Moreau', 'H. G. Wells', 1896, 'William Heinemann', 219, 'science_fiction horror classics', 'Islands, Science, Animals', 'A shipwrecked man is the guest of a scientist whose servants have odd ears and recite the law.'),
  ('The Invisible Man: A Grotesque Romance', 'H. G. Wells', 1897, 'C. Arthur Pearson', 245, 'science_fiction classics', 'Invisibility, Science, English villages', 'A stranger wrapped in bandages takes a room at the inn in February and wishes to be left alone.'),
  ('The War of the Worlds', 'H. G. Wells', 1898, 'William Heinemann', 303, 'science_fiction classics', 'Mars, Invasion, London', 'They land in Surrey, on a Friday, and the Sunday papers are calm about it.'),
  ('When the Sleeper Wakes', 'H. G. Wells', 1899, 'Harper & Brothers', 329, 'science_fiction', 'The future, Sleep', null),
  ('The First Men in the Moon', 'H. G. Wells', 1901, 'George Newnes', 342, 'science_fiction classics', 'The Moon, Space travel', 'An inventor, a bankrupt playwright and a sphere of window blinds go up together.'),
  ('The Food of the Gods and How It Came to Earth', 'H. G. Wells', 1904, 'Macmillan', 317, 'science_fiction', 'Giants, Science', null),
  ('Kipps', 'H. G. Wells', 1905, 'Macmillan', 425, 'humor classics', 'Class, Inheritance, Drapers', null),
  ('Ann Veronica', 'H. G. Wells', 1909, 'T. Fisher Unwin', 352, 'literary_fiction classics', 'Suffragettes, Independence, London', 'She would like to study, to go to a dance, and to be asked before things are decided.'),
  ('The History of Mr Polly', 'H. G. Wells', 1910, 'Thomas Nelson', 318, 'humor classics', 'Shopkeepers, Second chances', 'If you don''t like your life you can change it. Mr Polly begins by setting fire to his shop.'),
  ('A Short History of the World', 'H. G. Wells', 1922, 'Cassell', 432, 'history nonfiction', 'World history', null),
  ('Erewhon', 'Samuel Butler', 1872, 'Trübner', 246, 'science_fiction humor classics', 'Utopias, Machines', null),
  ('The Way of All Flesh', 'Samuel Butler', 1903, 'Grant Richards', 420, 'classics literary_fiction', 'Fathers and sons, Clergy', null),
  ('Flatland: A Romance of Many Dimensions', 'Edwin A. Abbott', 1884, 'Seeley & Co.', 100, 'science_fiction humor classics', 'Mathematics, Geometry, Class', 'A square lives happily in two dimensions until a sphere passes through his living room.'),
  ('King Solomon''s Mines', 'H. Rider Haggard', 1885, 'Cassell', 320, 'classics young_adult', 'Expeditions, Treasure', 'A hunter, a baronet and a naval officer with false teeth follow a map drawn in blood.'),
  ('She: A History of Adventure', 'H. Rider Haggard', 1887, 'Longmans, Green', 317, 'fantasy classics', 'Expeditions, Immortality', null),
  ('The Prisoner of Zenda', 'Anthony Hope', 1894, 'J. W. Arrowsmith', 310, 'classics young_adult romance', 'Doubles, Kings, Duels', 'An idle Englishman on holiday looks exactly like the king, who has been drugged on the eve of his coronation.'),
  ('The Jungle Book', 'Rudyard Kipling', 1894, 'Macmillan', 212, 'childrens classics short_stories', 'India, Wolves, Jungles', 'A boy grows up among wolves, with a bear for a teacher and a tiger for an enemy.'),
  ('Captains Courageous', 'Rudyard Kipling', 1897, 'Macmillan', 245, 'young_adult classics', 'Fishing, Sea voyages', null),
  ('Kim', 'Rudyard Kipling', 1901, 'Macmillan', 366, 'classics young_adult', 'India, Spies, Pilgrims', 'An orphan of Lahore follows an old lama along the Grand Trunk Road and carries messages he cannot read.'),
  ('Just So Stories', 'Rudyard Kipling', 1902, 'Macmillan', 249, 'childrens short_stories classics', 'Animals, Fables', 'How the whale got his throat, the camel his hump and the elephant his trunk, told for somebody who asks why.'),
  -- Earlier centuries
  ('The Canterbury Tales', 'Geoffrey Chaucer', 1400, null, 504, 'classics poetry humor', 'Pilgrims, Middle Ages', 'Thirty pilgrims ride to Canterbury. To shorten the way each tells a story, and some tell it about one another.'),
  ('Le Morte d''Arthur', 'Thomas Malory', 1485, 'William Caxton', 938, 'classics fantasy', 'King Arthur, Knights, The Grail', null),
  ('Utopia', 'Thomas More', 1516, null, 135, 'classics nonfiction', 'Utopias, Politics, Islands', 'A traveller describes an island without money, where the chamber pots are made of gold.'),
  ('The Faerie Queene', 'Edmund Spenser', 1590, 'William Ponsonbie', 1248, 'poetry classics fantasy', 'Knights, Allegory', null),
  ('Romeo and Juliet', 'William Shakespeare', 1597, 'John Danter', 160, 'classics romance', 'Plays, Verona, Feuds', 'They meet on Sunday. By Thursday it is over.'),
  ('A Midsummer Night''s Dream', 'William Shakespeare', 1600, 'Thomas Fisher', 128, 'classics humor fantasy', 'Plays, Fairies, Woods', 'Four lovers, six workmen and a quarrelling fairy court get lost in the same wood on the same night.'),
  ('Hamlet', 'William Shakespeare', 1603, 'Nicholas Ling and John Trundell', 208, 'classics', 'Plays, Ghosts, Denmark', 'A prince is told by a ghost what he already suspects, and cannot make up his mind about anything else.'),
  ('King Lear', 'William Shakespeare', 1608, 'Nathaniel Butter', 192, 'classics', 'Plays, Fathers and daughters, Old age', 'A king asks his daughters how much they love him, and believes the wrong two.'),
  ('Shakespeare''s Sonnets', 'William Shakespeare', 1609, 'Thomas Thorpe', 176, 'poetry classics', 'Sonnets, Love, Time', 'A hundred and fifty-four poems to two people, and nobody knows who they were.'),
  ('Macbeth', 'William Shakespeare', 1623, 'Isaac Jaggard and Edward Blount', 144, 'classics', 'Plays, Scotland, Witches', 'Three women on a heath tell a soldier that he will be king. He might have waited.'),
  ('The Tempest', 'William Shakespeare', 1623, 'Isaac Jaggard and Edward Blount', 140, 'classics fantasy', 'Plays, Islands, Magic', 'A duke without a duchy raises a storm and brings his enemies ashore, one by one.'),
  ('Twelfth Night', 'William Shakespeare', 1623, 'Isaac Jaggard and Edward Blount', 136, 'classics humor romance', 'Plays, Twins, Shipwrecks', 'A shipwrecked girl in boy''s clothes carries love letters for a duke, and everyone falls for the messenger.'),
  ('The Tragicall History of the Life and Death of Doctor Faustus', 'Christopher Marlowe', 1604, 'Thomas Bushell', 112, 'classics', 'Plays, Devils, Bargains', null),
  ('The Anatomy of Melancholy', 'Robert Burton', 1621, 'Henry Cripps', 1424, 'nonfiction classics', 'Melancholy, Medicine, Learning', 'Everything that anybody had ever written about sadness, collected by a man who wrote it to keep busy.'),
  ('Paradise Lost', 'John Milton', 1667, 'Samuel Simmons', 453, 'poetry classics', 'Angels, Eden, Rebellion', 'The war in heaven, the garden and the apple, told with rather more sympathy for the loser than was planned.'),
  ('The Compleat Angler', 'Izaak Walton', 1653, 'Richard Marriot', 224, 'nonfiction classics', 'Fishing, Rivers, Friendship', 'Ostensibly about catching fish. Mostly about being out early, in good company.'),
  ('The Pilgrim''s Progress', 'John Bunyan', 1678, 'Nathaniel Ponder', 324, 'classics', 'Allegory, Journeys, Faith', null),
  ('Oroonoko: Or, the Royal Slave', 'Aphra Behn', 1688, 'William Canning', 86, 'classics historical_fiction', 'Slavery, Surinam', null),
  ('The Life and Strange Surprizing Adventures of Robinson Crusoe, of York, Mariner, Who Lived Eight and Twenty Years All Alone in an Un-inhabited Island on the Coast of America, Near the Mouth of the Great River of Oroonoque', 'Daniel Defoe', 1719, 'William Taylor', 320, 'classics young_adult', 'Shipwrecks, Islands, Survival', 'He swims back to the wreck for tools, rum, biscuits and ink, and makes a list of what is good and bad about his position.'),
  ('The Fortunes and Misfortunes of the Famous Moll Flanders', 'Daniel Defoe', 1722, 'William Chetwood', 339, 'classics', 'Thieves, Marriage, London', 'She steals, marries and steals again, and tells it all cheerfully in her old age.'),
  ('A Journal of the Plague Year', 'Daniel Defoe', 1722, 'E. Nutt', 289, 'historical_fiction classics history', 'London, Plagues', 'A saddler stays in London in 1665, counts the dead and walks the empty streets.'),
  ('Gulliver''s Travels', 'Jonathan Swift', 1726, 'Benjamin Motte', 306, 'classics fantasy humor', 'Sea voyages, Giants, Politics', 'A ship''s surgeon keeps being washed up in countries that are nothing like England, except in every way that matters.'),
  ('A Modest Proposal for Preventing the Children of Poor People from Being a Burthen to Their Parents or Country, and for Making Them Beneficial to the Publick', 'Jonathan Swift', 1729, 'Sarah Harding', 32, 'humor nonfiction classics', 'Ireland, Poverty, Satire', 'A calm and well-calculated pamphlet that turns the stomach, as it was meant to.'),
  ('The History of Tom Jones, a Foundling', 'Henry Fielding', 1749, 'Andrew Millar', 896, 'classics humor romance', 'Foundlings, Journeys, England', 'A baby is found in a good man''s bed. He grows up handsome, generous and always in trouble.'),
  ('Clarissa: Or, the History of a Young Lady', 'Samuel Richardson', 1748, null, 1534, 'classics', 'Letters, Virtue, Family', null),
  ('The Life and Opinions of Tristram Shandy, Gentleman', 'Laurence Sterne', 1759, null, 588, 'classics humor', 'Digressions, Family, Noses', 'Tristram sets out to tell his life and needs three volumes to get as far as his birth.'),
  ('The Vicar of Wakefield', 'Oliver Goldsmith', 1766, 'F. Newbery', 208, 'classics humor', 'Clergy, Misfortune', null),
  ('The History of Rasselas, Prince of Abissinia', 'Samuel Johnson', 1759, 'R. and J. Dodsley', 149, 'classics', 'Happiness, Journeys', null),
  ('The Life of Samuel Johnson', 'James Boswell', 1791, 'Charles Dilly', 1344, 'biography classics nonfiction', 'Writers, London, Conversation', 'For twenty years Boswell went home and wrote down what had been said at table.'),
  ('Evelina', 'Fanny Burney', 1778, 'Thomas Lowndes', 455, 'classics romance humor', 'Letters, London, Society', 'A country girl''s first season in London, with all the mistakes, in letters to the man who brought her up.'),
  ('The History of the Decline and Fall of the Roman Empire', 'Edward Gibbon', 1776, 'Strahan & Cadell', 1312, 'history nonfiction classics', 'Rome, Empires', null),
  ('An Inquiry into the Nature and Causes of the Wealth of Nations', 'Adam Smith', 1776, 'Strahan & Cadell', 1152, 'nonfiction classics', 'Economics, Trade', null),
  ('The Natural History and Antiquities of Selborne', 'Gilbert White', 1789, 'Benjamin White', 352, 'science nonfiction classics', 'Birds, English villages, Nature', 'A curate watches one parish for forty years: the swallows, the earthworms, and a tortoise called Timothy.'),
  ('A Vindication of the Rights of Woman', 'Mary Wollstonecraft', 1792, 'Joseph Johnson', 269, 'nonfiction classics', 'Equality, Education', null),
  ('Songs of Innocence and of Experience', 'William Blake', 1794, null, 54, 'poetry classics', 'Childhood, London, Tigers', 'A lamb and a tiger, and the question whether the same hand made both.'),
  ('Lyrical Ballads, with a Few Other Poems', 'William Wordsworth; Samuel Taylor Coleridge', 1798, 'J. & A. Arch', 210, 'poetry classics', 'Nature, Walking, Albatrosses', 'Two friends go walking, run short of money and publish a book of poems to pay for the trip.'),
  ('Lamia, Isabella, the Eve of St Agnes, and Other Poems', 'John Keats', 1820, 'Taylor and Hessey', 199, 'poetry classics', 'Odes, Autumn, Nightingales', 'The great odes, by a man of twenty-four who knew that he had little time.'),
  ('Don Juan', 'Lord Byron', 1819, 'Thomas Davison', 480, 'poetry humor classics', 'Travel, Seduction', null),
  ('Sonnets from the Portuguese', 'Elizabeth Barrett Browning', 1850, 'Chapman & Hall', 64, 'poetry romance classics', 'Sonnets, Love', null),
  ('In Memoriam', 'Alfred Tennyson', 1850, 'Edward Moxon', 210, 'poetry classics', 'Grief, Friendship', null),
  ('Goblin Market and Other Poems', 'Christina Rossetti', 1862, 'Macmillan', 192, 'poetry classics fantasy', 'Sisters, Goblins, Fruit', null),
  -- Science, travel, thought
  ('The Voyage of the Beagle', 'Charles Darwin', 1839, 'Henry Colburn', 448, 'science nonfiction', 'Sea voyages, Galápagos, Nature', 'Five years round the world, seasick for most of it, with a hammer, a net and a great many questions.'),
  ('On the Origin of Species by Means of Natural Selection, or the Preservation of Favoured Races in the Struggle for Life', 'Charles Darwin', 1859, 'John Murray', 502, 'science nonfiction classics', 'Evolution, Nature, Pigeons', 'One long argument, as its author called it, that begins in a pigeon loft.'),
  ('The Formation of Vegetable Mould through the Action of Worms, with Observations on Their Habits', 'Charles Darwin', 1881, 'John Murray', 326, 'science nonfiction', 'Earthworms, Soil', 'He played them the bassoon. They took no notice.'),
  ('The Chemical History of a Candle', 'Michael Faraday', 1861, 'Griffin, Bohn & Co.', 223, 'science nonfiction childrens', 'Chemistry, Candles, Lectures', 'Six lectures for children at Christmas, all about one candle.'),
  ('Self-Help: With Illustrations of Character and Conduct', 'Samuel Smiles', 1859, 'John Murray', 343, 'self_help nonfiction', 'Perseverance, Work', null),
  ('How to Live on Twenty-Four Hours a Day', 'Arnold Bennett', 1908, 'New Age Press', 86, 'self_help nonfiction', 'Time, Habits', 'You wake up in the morning, and your purse is full of a whole day. What to do with the evenings is the question.'),
  ('The Old Wives'' Tale', 'Arnold Bennett', 1908, 'Chapman & Hall', 578, 'classics literary_fiction', 'Sisters, Shopkeepers, Paris', 'One sister stays in the draper''s shop, the other runs off to Paris. Both grow old.'),
  ('The Worst Journey in the World', 'Apsley Cherry-Garrard', 1922, 'Constable', 640, 'nonfiction history biography', 'Antarctica, Expeditions, Penguins', 'Three men walk through the polar night to fetch three penguin eggs. It is not even the worst part.'),
  ('Seven Pillars of Wisdom', 'T. E. Lawrence', 1926, null, 672, 'biography history nonfiction', 'Deserts, First World War, Arabia', null),
  ('A Room of One''s Own', 'Virginia Woolf', 1929, 'Hogarth Press', 172, 'nonfiction classics', 'Women writers, Independence, Essays', 'Asked to speak about women and fiction, she talks about dinner, money and a lock on the door.'),
  ('Eminent Victorians', 'Lytton Strachey', 1918, 'Chatto & Windus', 310, 'biography history humor', 'Victorians', null),
  ('Goodbye to All That', 'Robert Graves', 1929, 'Jonathan Cape', 448, 'biography history', 'First World War, Schools', 'School, the trenches, and an angry farewell to England, written in four months.'),
  ('Homage to Catalonia', 'George Orwell', 1938, 'Secker & Warburg', 314, 'nonfiction history biography', 'Spanish Civil War, Barcelona', 'He came to write about the war, joined the militia instead, and was shot by one side and hunted by the other.'),
  ('Down and Out in Paris and London', 'George Orwell', 1933, 'Victor Gollancz', 288, 'nonfiction biography', 'Poverty, Kitchens, Paris', 'Washing dishes in a grand hotel, and sleeping in what comes after that.'),
  ('Testament of Youth', 'Vera Brittain', 1933, 'Victor Gollancz', 661, 'biography history', 'First World War, Nursing', 'She had just won her place at university when the war took her brother, her friends and the man she loved.'),
  ('The Conquest of Happiness', 'Bertrand Russell', 1930, 'George Allen & Unwin', 252, 'self_help nonfiction', 'Happiness, Philosophy', null),
  ('A History of Western Philosophy', 'Bertrand Russell', 1945, 'Simon & Schuster', 895, 'history nonfiction', 'Philosophy', null),
  -- The twentieth century in Britain
  ('Heart of Darkness', 'Joseph Conrad', 1899, 'William Blackwood and Sons', 112, 'classics literary_fiction', 'Congo, Colonialism, Rivers', 'On a boat in the Thames a sailor tells the others about a different river.'),
  ('Lord Jim', 'Joseph Conrad', 1900, 'William Blackwood and Sons', 451, 'classics literary_fiction', 'Sailors, Guilt', 'A ship''s officer jumps once, and spends his life getting away from that jump.'),
  ('The Inheritors: An Extravagant Story', 'Joseph Conrad; Ford Madox Ford', 1901, 'William Heinemann', 324, 'science_fiction', 'Politics, The future', null),
  ('Romance', 'Joseph Conrad; Ford Madox Ford', 1903, 'Smith, Elder & Co.', 463, 'historical_fiction', 'Pirates, Cuba', null),
  ('Typhoon', 'Joseph Conrad', 1902, 'William Heinemann', 112, 'classics short_stories', 'Storms, Sailors', 'Captain MacWhirr lacks all imagination. In this weather that is a great help.'),
  ('Nostromo: A Tale of the Seaboard', 'Joseph Conrad', 1904, 'Harper & Brothers', 480, 'classics literary_fiction', 'Silver, Revolution', null),
  ('The Secret Agent: A Simple Tale', 'Joseph Conrad', 1907, 'Methuen', 442, 'classics thriller', 'Spies, London, Anarchists', 'Mr Verloc keeps a shop of doubtful goods in Soho and has been asked by an embassy to blow up the meridian.'),
  ('Under Western Eyes', 'Joseph Conrad', 1911, 'Methuen', 377, 'classics thriller', 'Russia, Geneva, Betrayal', null),
  ('Victory: An Island Tale', 'Joseph Conrad', 1915, 'Methuen', 415, 'classics', 'Islands, Solitude', null),
  ('The Shadow-Line', 'Joseph Conrad', 1917, 'J. M. Dent', 227, 'classics', 'Sailors, Growing up', null),
  ('Almayer''s Folly', 'Joseph Conrad', 1895, 'T. Fisher Unwin', 272, 'classics', 'Borneo, Trade', null),
  ('The Good Soldier', 'Ford Madox Ford', 1915, 'John Lane', 294, 'classics literary_fiction', 'Marriage, Unreliable narrators', 'Two couples meet every summer at the same spa. The narrator noticed nothing, he says.'),
  ('A Room with a View', 'E. M. Forster', 1908, 'Edward Arnold', 324, 'classics romance', 'Florence, Travel, England', 'Lucy Honeychurch was promised a view of the Arno. What she gets from the Emersons is rather more than that.'),
  ('Howards End', 'E. M. Forster', 1910, 'Edward Arnold', 343, 'classics literary_fiction', 'Houses, Class, Sisters', 'Only connect, says the title page. Two families try, over one house.'),
  ('A Passage to India', 'E. M. Forster', 1924, 'Edward Arnold', 325, 'classics literary_fiction', 'India, Colonialism, Trials', 'Something happened in the caves, or nothing did, and a friendship has to stand trial for it.'),
  ('Where Angels Fear to Tread', 'E. M. Forster', 1905, 'William Blackwood and Sons', 319, 'classics', 'Italy, Family', null),
  ('Mrs Dalloway', 'Virginia Woolf', 1925, 'Hogarth Press', 194, 'classics literary_fiction', 'London, Memory, Parties', 'A June day in London, a party in the evening, and every clock striking a little after the last.'),
  ('To the Lighthouse', 'Virginia Woolf', 1927, 'Hogarth Press', 209, 'classics literary_fiction', 'Family, Scotland, Painting', 'Shall they go to the lighthouse tomorrow? It takes ten years and a war to settle.'),
  ('Orlando: A Biography', 'Virginia Woolf', 1928, 'Hogarth Press', 299, 'classics fantasy literary_fiction', 'Gender, Immortality, Writers', 'Orlando lives for three centuries, is a man for the first and a woman after that, and keeps working on one poem.'),
  ('The Waves', 'Virginia Woolf', 1931, 'Hogarth Press', 324, 'classics literary_fiction', 'Friendship, The sea', 'Six friends from the nursery to old age, heard from inside.'),
  ('Jacob''s Room', 'Virginia Woolf', 1922, 'Hogarth Press', 290, 'classics literary_fiction', 'First World War, Youth', null),
  ('Dubliners', 'James Joyce', 1914, 'Grant Richards', 278, 'classics short_stories', 'Dublin, Ireland', 'Fifteen stories from one city, and snow falling on all of it at the end.'),
  ('A Portrait of the Artist as a Young Man', 'James Joyce', 1916, 'B. W. Huebsch', 299, 'classics literary_fiction', 'Dublin, Schools, Artists', 'A boy in Dublin loses his glasses, his faith and his patience, in that order.'),
  ('Ulysses', 'James Joyce', 1922, 'Shakespeare and Company', 732, 'classics literary_fiction', 'Dublin, Walking, Marriage', 'A man buys a kidney, goes to a funeral, avoids going home and at last goes home. It takes one day and every kind of prose.'),
  ('Sons and Lovers', 'D. H. Lawrence', 1913, 'Duckworth', 423, 'classics literary_fiction', 'Mothers and sons, Mines', 'A miner''s wife puts all her hope into her sons, and no girl is good enough.'),
  ('The Rainbow', 'D. H. Lawrence', 1915, 'Methuen', 463, 'classics literary_fiction', 'Farming, Marriage', null),
  ('Women in Love', 'D. H. Lawrence', 1920, null, 536, 'classics literary_fiction', 'Sisters, Mines', null),
  ('Of Human Bondage', 'W. Somerset Maugham', 1915, 'William Heinemann', 648, 'classics literary_fiction', 'Growing up, Doctors, Obsession', 'Philip wants to paint, to heal and to be loved, and gives years to a waitress who doesn''t even like him.'),
  ('The Painted Veil', 'W. Somerset Maugham', 1925, 'William Heinemann', 289, 'classics romance', 'Cholera, Marriage, China', 'A doctor finds out that his wife has a lover, and takes her along into a cholera epidemic.'),
  ('The Enchanted April', 'Elizabeth von Arnim', 1922, 'Macmillan', 361, 'classics humor romance', 'Italy, Friendship, Gardens', 'Four women who hardly know one another answer an advertisement for a castle, wistaria and sunshine.'),
  ('Elizabeth and Her German Garden', 'Elizabeth von Arnim', 1898, 'Macmillan', 175, 'humor classics', 'Gardens, Germany', null),
  ('The Return of the Soldier', 'Rebecca West', 1918, 'Nisbet', 188, 'classics literary_fiction', 'First World War, Memory', null),
  ('South Riding', 'Winifred Holtby', 1936, 'Collins', 510, 'classics literary_fiction', 'Yorkshire, Schools, Local politics', null),
  ('Cold Comfort Farm', 'Stella Gibbons', 1932, 'Longmans', 307, 'humor classics', 'Farming, Relations, Sussex', 'Flora Poste has no money and a great many relations. She chooses the worst ones and tidies them up.'),
  ('I Capture the Castle', 'Dodie Smith', 1948, 'Little, Brown', 343, 'young_adult romance classics', 'Castles, Diaries, Sisters', 'Cassandra writes in the kitchen sink of a ruined castle, because there is still some light there.'),
  ('The Hundred and One Dalmatians', 'Dodie Smith', 1956, 'William Heinemann', 191, 'childrens', 'Dogs, London', 'Ninety-seven puppies are missing. Every dog in England passes it on at dusk.'),
  ('Excellent Women', 'Barbara Pym', 1952, 'Jonathan Cape', 256, 'humor contemporary_fiction', 'London, Spinsters, Tea', 'Mildred Lathbury is the sort of person to whom others bring their troubles, and who puts the kettle on.'),
  ('Lucky Jim', 'Kingsley Amis', 1954, 'Victor Gollancz', 256, 'humor contemporary_fiction', 'Universities, Lecturers', 'A lecturer who hates his subject has to survive a weekend of madrigals at his professor''s house.'),
  ('The Heart of the Matter', 'Graham Greene', 1948, 'William Heinemann', 297, 'literary_fiction contemporary_fiction', 'West Africa, Guilt, Marriage', null),
  ('Brighton Rock', 'Graham Greene', 1938, 'William Heinemann', 361, 'thriller literary_fiction', 'Gangsters, Seaside', 'A boy gangster marries the one witness against him, to keep her quiet.'),
  ('The End of the Affair', 'Graham Greene', 1951, 'William Heinemann', 237, 'romance literary_fiction', 'London, Second World War, Jealousy', 'She left him without a word after a bomb fell. He hires a detective to find out for whom.'),
  ('Our Man in Havana', 'Graham Greene', 1958, 'William Heinemann', 273, 'humor thriller', 'Spies, Cuba, Vacuum cleaners', 'A salesman of vacuum cleaners needs money for his daughter''s horse, and sends London drawings of a secret weapon.'),
  ('Decline and Fall', 'Evelyn Waugh', 1928, 'Chapman & Hall', 288, 'humor classics', 'Schools, Misfortune', null),
  ('A Handful of Dust', 'Evelyn Waugh', 1934, 'Chapman & Hall', 308, 'humor classics literary_fiction', 'Country houses, Marriage', null),
  ('Scoop', 'Evelyn Waugh', 1938, 'Chapman & Hall', 308, 'humor classics', 'Journalists, Wars', 'A writer of nature notes is sent to cover a war by mistake. There is not much of a war, but there is a deadline.'),
  ('Brideshead Revisited', 'Evelyn Waugh', 1945, 'Chapman & Hall', 304, 'classics literary_fiction', 'Oxford, Country houses, Friendship', null),
  ('The Pursuit of Love', 'Nancy Mitford', 1945, 'Hamish Hamilton', 247, 'humor romance', 'Aristocrats, Sisters', 'Six cousins who do nothing by halves hold their councils in the linen cupboard. Linda means to love and nothing else.'),
  ('Love in a Cold Climate', 'Nancy Mitford', 1949, 'Hamish Hamilton', 252, 'humor romance', 'Aristocrats, Society', null),
  ('Rebecca', 'Daphne du Maurier', 1938, 'Victor Gollancz', 446, 'thriller romance classics', 'Cornwall, Country houses, Jealousy', 'The second Mrs de Winter has no first name. The first has left hers on everything in the house.'),
  ('Jamaica Inn', 'Daphne du Maurier', 1936, 'Victor Gollancz', 352, 'thriller historical_fiction', 'Cornwall, Smugglers', 'No coach stops there any more, and at night the carts come without lanterns.'),
  ('My Cousin Rachel', 'Daphne du Maurier', 1951, 'Victor Gollancz', 336, 'thriller romance', 'Cornwall, Poison, Inheritance', 'Did she poison him? Philip decides that she did, then that she didn''t, then that he will marry her.'),
  ('Brave New World', 'Aldous Huxley', 1932, 'Chatto & Windus', 306, 'science_fiction classics', 'The future, Happiness, Control', 'Everyone is happy now. It took some arranging.'),
  ('Animal Farm: A Fairy Story', 'George Orwell', 1945, 'Secker & Warburg', 92, 'classics humor', 'Revolution, Animals, Power', 'The animals drive out the farmer and write seven rules on the barn wall. Somebody keeps a pot of paint.'),
  ('Nineteen Eighty-Four', 'George Orwell', 1949, 'Secker & Warburg', 328, 'science_fiction classics', 'Surveillance, The future, Language', 'Winston Smith rewrites old newspapers for a living and has bought himself a diary.'),
  ('Lord of the Flies', 'William Golding', 1954, 'Faber and Faber', 248, 'classics literary_fiction', 'Islands, Boys, Power', 'A plane full of boys comes down on an island without a single grown-up. At first they hold meetings.'),
  ('The Day of the Triffids', 'John Wyndham', 1951, 'Michael Joseph', 302, 'science_fiction', 'Plants, Blindness, Survival', 'Bill Masen wakes in hospital with bandaged eyes, on the morning after everyone else watched the sky.'),
  ('The Chrysalids', 'John Wyndham', 1955, 'Michael Joseph', 208, 'science_fiction young_adult', 'Mutation, Telepathy', 'In this village six toes are a crime. David has only five, but he can hear what his cousin thinks.'),
  ('The Midwich Cuckoos', 'John Wyndham', 1957, 'Michael Joseph', 240, 'science_fiction horror', 'English villages, Children', 'A whole village falls asleep for one day. Nine months later there are sixty children with golden eyes.'),
  ('Last and First Men', 'Olaf Stapledon', 1930, 'Methuen', 355, 'science_fiction', 'The future, Evolution', null),
  ('Star Maker', 'Olaf Stapledon', 1937, 'Methuen', 339, 'science_fiction', 'Stars, Universe', null),
  ('Titus Groan', 'Mervyn Peake', 1946, 'Eyre & Spottiswoode', 438, 'fantasy', 'Gormenghast, Castles', 'The castle has as many rules as stones. An heir has been born, and a kitchen boy has climbed onto the roof.'),
  ('Gormenghast', 'Mervyn Peake', 1950, 'Eyre & Spottiswoode', 454, 'fantasy', 'Gormenghast, Castles, Schools', 'The heir goes to school, the kitchen boy has become powerful, and the castle fills with water.'),
  ('Lolly Willowes', 'Sylvia Townsend Warner', 1926, 'Chatto & Windus', 251, 'fantasy humor classics', 'Witches, Aunts, English villages', 'An unmarried aunt moves to the country, and it turns out that the Devil is a considerate employer.'),
  ('Lud-in-the-Mist', 'Hope Mirrlees', 1926, 'Collins', 319, 'fantasy', 'Fairyland, Smuggling, Law', 'A sensible town has forbidden fairy fruit. It comes in all the same, in coffins.'),
  ('The King of Elfland''s Daughter', 'Lord Dunsany', 1924, 'G. P. Putnam''s Sons', 301, 'fantasy', 'Fairyland, Unicorns', null),
  -- Crime, spies and aunts
  ('The Mysterious Affair at Styles', 'Agatha Christie', 1920, 'John Lane', 296, 'mystery classics', 'Hercule Poirot, Poison, Country houses', 'A Belgian refugee with a very tidy moustache is asked to look at a coffee cup.'),
  ('The Secret Adversary', 'Agatha Christie', 1922, 'The Bodley Head', 312, 'mystery thriller', 'Tommy and Tuppence, Spies', 'Two young people without a penny start a company for adventures, and have one by teatime.'),
  ('The Murder on the Links', 'Agatha Christie', 1923, 'The Bodley Head', 298, 'mystery', 'Hercule Poirot, Golf, France', null),
  ('The Murder of Roger Ackroyd', 'Agatha Christie', 1926, 'Collins', 312, 'mystery classics', 'Hercule Poirot, English villages, Unreliable narrators', 'The village doctor writes down how Poirot solved the case next door. Read him closely.'),
  ('The Murder at the Vicarage', 'Agatha Christie', 1930, 'Collins Crime Club', 256, 'mystery', 'Miss Marple, English villages, Clergy', 'A body in the vicar''s study, a confession too many, and a neighbour who watches birds.'),
  ('Peril at End House', 'Agatha Christie', 1932, 'Collins Crime Club', 256, 'mystery', 'Hercule Poirot, Cornwall', null),
  ('Murder on the Orient Express', 'Agatha Christie', 1934, 'Collins Crime Club', 256, 'mystery classics', 'Hercule Poirot, Trains, Snow', 'A train stands in the snow with one dead man, twelve passengers and too many clues.'),
  ('The A.B.C. Murders', 'Agatha Christie', 1936, 'Collins Crime Club', 256, 'mystery', 'Hercule Poirot, Letters, Railways', 'Mrs Ascher in Andover, Miss Barnard in Bexhill, and a railway guide beside each of them.'),
  ('Death on the Nile', 'Agatha Christie', 1937, 'Collins Crime Club', 288, 'mystery', 'Hercule Poirot, Egypt, Jealousy', 'A rich bride on her honeymoon, and her former best friend always at the next table.'),
  ('And Then There Were None', 'Agatha Christie', 1939, 'Collins Crime Club', 256, 'mystery thriller classics', 'Islands, Nursery rhymes, Guilt', 'Ten strangers, one island, one rhyme on the wall above each bed.'),
  ('The Body in the Library', 'Agatha Christie', 1942, 'Collins Crime Club', 160, 'mystery', 'Miss Marple, Country houses, Dancing', 'There is a strange girl on the hearthrug, and the colonel has never seen her in his life.'),
  ('Five Little Pigs', 'Agatha Christie', 1942, 'Collins Crime Club', 192, 'mystery', 'Hercule Poirot, Painting, Memory', 'Sixteen years after the trial a daughter asks Poirot to go back, and five people remember five different days.'),
  ('Crooked House', 'Agatha Christie', 1949, 'Collins Crime Club', 192, 'mystery', 'Family, Poison', 'Three generations under one crooked roof, and a grandfather poisoned by his own eye drops.'),
  ('A Murder Is Announced', 'Agatha Christie', 1950, 'Collins Crime Club', 256, 'mystery', 'Miss Marple, English villages, Newspapers', 'The advertisement says half past six on Friday, and friends please accept this, the only intimation.'),
  ('Whose Body?', 'Dorothy L. Sayers', 1923, 'T. Fisher Unwin', 287, 'mystery classics', 'Lord Peter Wimsey, London', 'A naked man wearing a golden pince-nez lies in an architect''s bath.'),
  ('Clouds of Witness', 'Dorothy L. Sayers', 1926, 'T. Fisher Unwin', 288, 'mystery', 'Lord Peter Wimsey, Trials, Yorkshire', null),
  ('Unnatural Death', 'Dorothy L. Sayers', 1927, 'Ernest Benn', 285, 'mystery', 'Lord Peter Wimsey, Nursing, Inheritance', null),
  ('The Unpleasantness at the Bellona Club', 'Dorothy L. Sayers', 1928, 'Ernest Benn', 287, 'mystery', 'Lord Peter Wimsey, Clubs, First World War', null),
  ('Strong Poison', 'Dorothy L. Sayers', 1930, 'Victor Gollancz', 288, 'mystery romance', 'Lord Peter Wimsey, Harriet Vane, Trials', 'Harriet Vane writes murder mysteries and is on trial for one. Lord Peter has a month and is in love.'),
  ('Have His Carcase', 'Dorothy L. Sayers', 1932, 'Victor Gollancz', 448, 'mystery', 'Lord Peter Wimsey, Harriet Vane, Seaside', 'Harriet Vane has lunch on a beach and finds a throat cut on a rock, with the tide coming in.'),
  ('Murder Must Advertise', 'Dorothy L. Sayers', 1933, 'Victor Gollancz', 352, 'mystery humor', 'Lord Peter Wimsey, Advertising', 'Somebody fell down the iron staircase at the agency. The new copywriter asks a great many questions for a copywriter.'),
  ('The Nine Tailors', 'Dorothy L. Sayers', 1934, 'Victor Gollancz', 350, 'mystery classics', 'Lord Peter Wimsey, Bells, Fens', 'A car in a ditch on New Year''s Eve, a church short of one ringer, and nine hours of bells.'),
  ('Gaudy Night', 'Dorothy L. Sayers', 1935, 'Victor Gollancz', 483, 'mystery romance classics', 'Lord Peter Wimsey, Harriet Vane, Oxford', 'Somebody is writing spiteful notes in a women''s college. Nobody is murdered, and it could not matter more.'),
  ('Busman''s Honeymoon', 'Dorothy L. Sayers', 1937, 'Victor Gollancz', 446, 'mystery romance', 'Lord Peter Wimsey, Harriet Vane, English villages', 'The house is perfect, the chimney smokes, and the former owner turns out to be in the cellar.'),
  ('The Man Who Was Thursday: A Nightmare', 'G. K. Chesterton', 1908, 'J. W. Arrowsmith', 329, 'thriller classics humor', 'Anarchists, Disguise, London', 'A poet of the police joins a council of anarchists named after the days of the week. He is not the only one with a secret.'),
  ('The Innocence of Father Brown', 'G. K. Chesterton', 1911, 'Cassell', 334, 'mystery short_stories classics', 'Father Brown, Clergy', 'A small priest with a large umbrella has heard so many confessions that no crime surprises him.'),
  ('The Riddle of the Sands', 'Erskine Childers', 1903, 'Smith, Elder & Co.', 336, 'thriller classics', 'Sailing, Spies, North Sea', 'Two men in a small damp boat sound the channels behind the Frisian islands and find something that is not on the chart.'),
  ('The Thirty-Nine Steps', 'John Buchan', 1915, 'William Blackwood and Sons', 253, 'thriller classics', 'Richard Hannay, Scotland, Pursuit', 'Richard Hannay is bored with London until he finds a dead man in his flat.'),
  ('Greenmantle', 'John Buchan', 1916, 'Hodder & Stoughton', 368, 'thriller', 'Richard Hannay, First World War, Turkey', null),
  ('Ashenden: Or, the British Agent', 'W. Somerset Maugham', 1928, 'William Heinemann', 304, 'thriller short_stories', 'Spies, Switzerland', null),
  ('The Mask of Dimitrios', 'Eric Ambler', 1939, 'Hodder & Stoughton', 319, 'thriller', 'Istanbul, Criminals, Writers', 'A writer of crime stories sees a real criminal on a slab in Istanbul, and makes the mistake of getting interested.'),
  ('Rogue Male', 'Geoffrey Household', 1939, 'Chatto & Windus', 280, 'thriller', 'Pursuit, Hiding, Dorset', 'He only wanted to see whether it could be done, he says, lying in a hole under a hedge.'),
  ('The Wheel Spins', 'Ethel Lina White', 1936, 'Collins Crime Club', 284, 'thriller mystery', 'Trains, Governesses', 'An old governess vanishes from a moving train, and nobody else remembers her.'),
  ('The Tiger in the Smoke', 'Margery Allingham', 1952, 'Chatto & Windus', 224, 'mystery thriller', 'Albert Campion, Fog, London', 'London lies under fog, and in it walks a man with a knife and no doubts.'),
  ('The Franchise Affair', 'Josephine Tey', 1948, 'Peter Davies', 238, 'mystery', 'Country houses, Lies, Lawyers', 'A girl says that two ladies kept her in their attic. She can describe every suitcase. They have never met her.'),
  ('The Daughter of Time', 'Josephine Tey', 1951, 'Peter Davies', 222, 'mystery history', 'Kings, Hospitals, Portraits', 'A policeman with a broken leg has nothing to look at but the ceiling and a portrait of Richard III.'),
  ('The Moving Toyshop', 'Edmund Crispin', 1946, 'Victor Gollancz', 192, 'mystery humor', 'Oxford, Toys', 'A poet finds a corpse in a toyshop at night. In the morning it is a grocer''s and has always been one.'),
  ('Casino Royale', 'Ian Fleming', 1953, 'Jonathan Cape', 218, 'thriller', 'James Bond, Spies, Gambling', 'Baccarat, a great deal of somebody else''s money, and very precise instructions for a drink.'),
  ('From Russia, with Love', 'Ian Fleming', 1957, 'Jonathan Cape', 253, 'thriller', 'James Bond, Istanbul, Trains', null),
  ('Psmith in the City', 'P. G. Wodehouse', 1910, 'A. & C. Black', 266, 'humor', 'Psmith, Banks, Cricket', null),
  ('Something Fresh', 'P. G. Wodehouse', 1915, 'Methuen', 315, 'humor', 'Blandings, Country houses, Scarabs', 'A scarab has been pocketed by an absent-minded earl, and several people have come to steal it back under false names.'),
  ('Leave It to Psmith', 'P. G. Wodehouse', 1923, 'Herbert Jenkins', 327, 'humor', 'Blandings, Psmith, Necklaces', null),
  ('The Inimitable Jeeves', 'P. G. Wodehouse', 1923, 'Herbert Jenkins', 256, 'humor short_stories', 'Jeeves, London, Aunts', 'Bingo Little is in love again. Aunt Agatha is on her way.'),
  ('Carry On, Jeeves', 'P. G. Wodehouse', 1925, 'Herbert Jenkins', 256, 'humor short_stories', 'Jeeves, London, Aunts', 'In which Jeeves arrives with a cure for the morning after, and never quite leaves.'),
  ('Summer Lightning', 'P. G. Wodehouse', 1929, 'Herbert Jenkins', 318, 'humor', 'Blandings, Pigs', 'The Empress of Blandings, prize sow, has been stolen. Nearly everyone in the house has a reason to have done it.'),
  ('Heavy Weather', 'P. G. Wodehouse', 1933, 'Herbert Jenkins', 311, 'humor', 'Blandings, Pigs', null),
  ('Thank You, Jeeves', 'P. G. Wodehouse', 1934, 'Herbert Jenkins', 312, 'humor', 'Jeeves, Banjos', null),
  ('Right Ho, Jeeves', 'P. G. Wodehouse', 1934, 'Herbert Jenkins', 320, 'humor classics', 'Jeeves, Aunts, Newts', 'Gussie Fink-Nottle, who loves newts and orange juice, has to give away the prizes at a school.'),
  ('The Code of the Woosters', 'P. G. Wodehouse', 1938, 'Herbert Jenkins', 312, 'humor classics', 'Jeeves, Aunts, Silver', 'It begins with a cow-creamer. Bertie is only asked to sneer at it.'),
  ('Joy in the Morning', 'P. G. Wodehouse', 1946, 'Doubleday', 281, 'humor', 'Jeeves, Aunts', 'Bertie swore never to set foot in Steeple Bumpleigh. There is a fancy-dress ball.'),
  ('The Big Sleep', 'Raymond Chandler', 1939, 'Alfred A. Knopf', 277, 'mystery thriller classics', 'Philip Marlowe, Los Angeles', 'A rich old man in a hothouse would like one small matter of blackmail cleared up.'),
  ('Farewell, My Lovely', 'Raymond Chandler', 1940, 'Alfred A. Knopf', 275, 'mystery thriller', 'Philip Marlowe, Los Angeles', null),
  ('The Long Goodbye', 'Raymond Chandler', 1953, 'Hamish Hamilton', 320, 'mystery thriller', 'Philip Marlowe, Los Angeles, Friendship', 'Marlowe drives a drunk to the border one night, as a favour, and pays for it for the rest of the book.'),
  ('The Maltese Falcon', 'Dashiell Hammett', 1930, 'Alfred A. Knopf', 267, 'mystery thriller classics', 'San Francisco, Detectives', 'Everybody lies to Sam Spade about a black bird. He doesn''t mind, as long as they pay.'),
  ('The Thin Man', 'Dashiell Hammett', 1934, 'Alfred A. Knopf', 259, 'mystery humor', 'New York, Marriage, Dogs', 'Nick has retired from detecting to look after his wife''s money. His wife thinks that a murder would do him good.'),
  ('The Postman Always Rings Twice', 'James M. Cain', 1934, 'Alfred A. Knopf', 188, 'thriller', 'California, Murder', 'A drifter stops at a roadside diner for a sandwich and stays for the owner''s wife.'),
  ('Strangers on a Train', 'Patricia Highsmith', 1950, 'Harper & Brothers', 256, 'thriller', 'Trains, Murder, Guilt', 'You do my murder, I''ll do yours, says the man opposite. Guy thinks it is a joke.'),
  ('The Talented Mr. Ripley', 'Patricia Highsmith', 1955, 'Coward-McCann', 252, 'thriller', 'Italy, Identity, Money', 'Tom Ripley is sent to Italy to bring a rich man''s son home. He likes the son''s life better than the son does.'),
  ('In a Lonely Place', 'Dorothy B. Hughes', 1947, 'Duell, Sloan and Pearce', 250, 'thriller', 'Los Angeles, Veterans', null),
  ('The Circular Staircase', 'Mary Roberts Rinehart', 1908, 'Bobbs-Merrill', 362, 'mystery', 'Country houses, Aunts', null),
  ('Studies in Murder', 'Edmund Pearson', 1924, 'Macmillan', 295, 'true_crime nonfiction', 'New England, Trials', null),
  ('The Gangs of New York: An Informal History of the Underworld', 'Herbert Asbury', 1928, 'Alfred A. Knopf', 382, 'true_crime history', 'New York, Gangsters', null),
  ('Compulsion', 'Meyer Levin', 1956, 'Simon & Schuster', 495, 'true_crime thriller', 'Chicago, Trials', null),
  -- Fantasy and science fiction
  ('The Hobbit: Or, There and Back Again', 'J. R. R. Tolkien', 1937, 'George Allen & Unwin', 310, 'fantasy childrens classics', 'Middle-earth, Dragons, Journeys', 'A respectable hobbit runs out of his front door without a handkerchief.'),
  ('Farmer Giles of Ham', 'J. R. R. Tolkien', 1949, 'George Allen & Unwin', 79, 'fantasy humor childrens', 'Dragons, Farming', null),
  ('The Fellowship of the Ring', 'J. R. R. Tolkien', 1954, 'George Allen & Unwin', 423, 'fantasy classics', 'Middle-earth, Journeys, Friendship', 'Frodo inherits a ring from his uncle, and then seventeen quiet years to wonder about it.'),
  ('The Two Towers', 'J. R. R. Tolkien', 1954, 'George Allen & Unwin', 352, 'fantasy classics', 'Middle-earth, War, Trees', 'The company is scattered, the trees are angry, and Frodo has found a guide whom nobody should trust.'),
  ('The Return of the King', 'J. R. R. Tolkien', 1955, 'George Allen & Unwin', 416, 'fantasy classics', 'Middle-earth, War, Homecoming', 'The beacons are lit, the road goes uphill, and at home somebody is cutting down the trees.'),
  ('Out of the Silent Planet', 'C. S. Lewis', 1938, 'The Bodley Head', 264, 'science_fiction', 'Mars, Language', null),
  ('The Screwtape Letters', 'C. S. Lewis', 1942, 'Geoffrey Bles', 160, 'humor nonfiction', 'Devils, Letters', 'A senior devil writes to his nephew with advice on ruining one ordinary man.'),
  ('The Lion, the Witch and the Wardrobe', 'C. S. Lewis', 1950, 'Geoffrey Bles', 173, 'childrens fantasy classics', 'Narnia, Winter, Brothers and sisters', 'Behind the fur coats there is snow, and in the snow a lamp-post.'),
  ('Prince Caspian', 'C. S. Lewis', 1951, 'Geoffrey Bles', 195, 'childrens fantasy', 'Narnia, Kings', 'The four are pulled off a railway platform into the ruins of a castle that they used to live in.'),
  ('The Voyage of the Dawn Treader', 'C. S. Lewis', 1952, 'Geoffrey Bles', 223, 'childrens fantasy', 'Narnia, Sea voyages, Dragons', 'Eustace did not want to come. He would like it noted that he gets seasick.'),
  ('The Silver Chair', 'C. S. Lewis', 1953, 'Geoffrey Bles', 217, 'childrens fantasy', 'Narnia, Giants', 'Four signs to remember, one lost prince, and a guide who expects the worst.'),
  ('The Horse and His Boy', 'C. S. Lewis', 1954, 'Geoffrey Bles', 199, 'childrens fantasy', 'Narnia, Horses, Deserts', 'A fisherman''s boy runs away north with a horse that does the planning.'),
  ('The Magician''s Nephew', 'C. S. Lewis', 1955, 'The Bodley Head', 183, 'childrens fantasy', 'Narnia, Rings, Beginnings', 'How it all began: with two rings, a rainy summer and somebody who rang the bell.'),
  ('The Last Battle', 'C. S. Lewis', 1956, 'The Bodley Head', 184, 'childrens fantasy', 'Narnia, Endings', 'An ape finds a lion''s skin, and a donkey too kind to say no.'),
  ('Till We Have Faces: A Myth Retold', 'C. S. Lewis', 1956, 'Geoffrey Bles', 320, 'fantasy literary_fiction', 'Myths, Sisters', null),
  ('The Sword in the Stone', 'T. H. White', 1938, 'Collins', 339, 'fantasy childrens humor', 'King Arthur, Merlin, Education', 'A boy called the Wart is educated by a wizard who lives backwards: as a fish, as an ant, as a goose.'),
  ('The Once and Future King', 'T. H. White', 1958, 'Collins', 677, 'fantasy classics', 'King Arthur, Knights', 'Arthur wants might to be used for right. Then his best friend falls in love with his wife.'),
  ('The Worm Ouroboros', 'E. R. Eddison', 1922, 'Jonathan Cape', 446, 'fantasy', 'War, Magic', null),
  ('Conan the Conqueror', 'Robert E. Howard', 1950, 'Gnome Press', 255, 'fantasy', 'Swords, Kings', null),
  ('A Princess of Mars', 'Edgar Rice Burroughs', 1917, 'A. C. McClurg', 326, 'science_fiction fantasy', 'Barsoom, Mars', 'A soldier wakes up on another planet, where he can jump over houses.'),
  ('The Gods of Mars', 'Edgar Rice Burroughs', 1918, 'A. C. McClurg', 348, 'science_fiction fantasy', 'Barsoom, Mars', null),
  ('The Warlord of Mars', 'Edgar Rice Burroughs', 1919, 'A. C. McClurg', 296, 'science_fiction fantasy', 'Barsoom, Mars', null),
  ('Tarzan of the Apes', 'Edgar Rice Burroughs', 1914, 'A. C. McClurg', 400, 'young_adult classics', 'Jungles, Apes', null),
  ('I, Robot', 'Isaac Asimov', 1950, 'Gnome Press', 253, 'science_fiction short_stories', 'Robots, Logic', 'Three laws, so simple that nothing could go wrong. Dr Calvin remembers nine times when it did.'),
  ('Foundation', 'Isaac Asimov', 1951, 'Gnome Press', 255, 'science_fiction', 'Foundation series, Empires, Mathematics', 'The empire will fall, the mathematics are clear on that. How long the dark lasts is another matter.'),
  ('Foundation and Empire', 'Isaac Asimov', 1952, 'Gnome Press', 247, 'science_fiction', 'Foundation series, Empires', null),
  ('Second Foundation', 'Isaac Asimov', 1953, 'Gnome Press', 210, 'science_fiction', 'Foundation series, Empires', null),
  ('The Caves of Steel', 'Isaac Asimov', 1954, 'Doubleday', 224, 'science_fiction mystery', 'Robots, Detectives, Cities', 'A policeman who dislikes robots is given one as a partner, and it is tidier than he is.'),
  ('The Martian Chronicles', 'Ray Bradbury', 1950, 'Doubleday', 222, 'science_fiction short_stories', 'Mars, Loneliness', 'They bring hot dogs, lawnmowers and chickenpox. The old cities wait until they have gone again.'),
  ('Fahrenheit 451', 'Ray Bradbury', 1953, 'Ballantine Books', 199, 'science_fiction classics', 'Books, Fire, The future', 'Guy Montag is a fireman. He burns books, and one night he takes one home.'),
  ('Dandelion Wine', 'Ray Bradbury', 1957, 'Doubleday', 281, 'literary_fiction fantasy', 'Summer, Childhood', 'Twelve years old, new tennis shoes, and one summer bottled for the winter.'),
  ('Childhood''s End', 'Arthur C. Clarke', 1953, 'Ballantine Books', 214, 'science_fiction', 'Invasion, Evolution', 'The ships come, end all wars and are very polite. They will not show themselves for fifty years.'),
  ('The City and the Stars', 'Arthur C. Clarke', 1956, 'Frederick Muller', 256, 'science_fiction', 'Cities, The future', null),
  ('The Stars My Destination', 'Alfred Bester', 1957, 'Signet', 197, 'science_fiction', 'Revenge, Space travel', 'A ship passes the wreck in which he has waited for half a year. It does not stop, and he remembers its name.'),
  ('More Than Human', 'Theodore Sturgeon', 1953, 'Farrar, Straus and Young', 233, 'science_fiction', 'Telepathy, Outsiders', null),
  ('Have Space Suit—Will Travel', 'Robert A. Heinlein', 1958, 'Charles Scribner''s Sons', 276, 'science_fiction young_adult', 'Space travel, Soap', null),
  ('The Sirens of Titan', 'Kurt Vonnegut', 1959, 'Dell', 319, 'science_fiction humor', 'Mars, Luck', 'The richest man in America is told where he will go: Mars, Mercury, Earth again, Titan. He doesn''t want to.'),
  ('Flowers for Algernon', 'Daniel Keyes', 1959, null, 30, 'science_fiction short_stories', 'Intelligence, Mice, Diaries', 'Charlie writes down how clever he is getting. So does the mouse, in its way.'),
  ('The Space Merchants', 'Frederik Pohl; C. M. Kornbluth', 1953, 'Ballantine Books', 179, 'science_fiction humor', 'Advertising, Venus', null),
  ('Gather, Darkness!', 'Fritz Leiber', 1950, 'Pellegrini & Cudahy', 240, 'science_fiction', 'Witches, The future', null),
  ('The Call of Cthulhu', 'H. P. Lovecraft', 1928, null, 48, 'horror short_stories', 'The sea, Cults, Dreams', 'A professor leaves a box of papers that would have been better burned.'),
  ('At the Mountains of Madness', 'H. P. Lovecraft', 1936, null, 160, 'horror science_fiction', 'Antarctica, Expeditions', null),
  ('The King in Yellow', 'Robert W. Chambers', 1895, 'F. Tennyson Neely', 316, 'horror short_stories', 'Plays, Madness', null),
  ('The Willows', 'Algernon Blackwood', 1907, null, 76, 'horror short_stories', 'Rivers, Camping', 'Two friends put up a tent on a sandbank in the Danube. The bushes were further away last night.'),
  ('Ghost Stories of an Antiquary', 'M. R. James', 1904, 'Edward Arnold', 270, 'horror short_stories classics', 'Ghosts, Scholars, Cathedrals', 'Scholars on bicycles find old things that were better left where they were.'),
  ('The Haunting of Hill House', 'Shirley Jackson', 1959, 'Viking Press', 246, 'horror classics', 'Haunted houses, Loneliness', 'Eleanor has never been anywhere. The house seems to have been expecting her.'),
  ('I Am Legend', 'Richard Matheson', 1954, 'Gold Medal Books', 160, 'horror science_fiction', 'Vampires, Loneliness', 'By day he mends his house and sharpens stakes. By night his neighbours call him by his name.'),
  -- For children, and for everybody who was one
  ('The Wonderful Wizard of Oz', 'L. Frank Baum', 1900, 'George M. Hill', 259, 'childrens fantasy classics', 'Oz, Witches, Journeys', 'A house lands on a witch. Its owner would like to go home now, please.'),
  ('The Marvelous Land of Oz', 'L. Frank Baum', 1904, 'Reilly & Britton', 287, 'childrens fantasy', 'Oz, Pumpkins', 'A boy, a pumpkin-headed man and a wooden horse run away from an old witch, and Oz gets an unexpected queen.'),
  ('Ozma of Oz', 'L. Frank Baum', 1907, 'Reilly & Britton', 270, 'childrens fantasy', 'Oz, Hens, Princesses', 'Dorothy is washed overboard in a hen coop, with the hen.'),
  ('Dorothy and the Wizard in Oz', 'L. Frank Baum', 1908, 'Reilly & Britton', 256, 'childrens fantasy', 'Oz, Earthquakes', null),
  ('The Road to Oz', 'L. Frank Baum', 1909, 'Reilly & Britton', 261, 'childrens fantasy', 'Oz, Journeys', null),
  ('The Emerald City of Oz', 'L. Frank Baum', 1910, 'Reilly & Britton', 296, 'childrens fantasy', 'Oz, Aunts', null),
  ('The Patchwork Girl of Oz', 'L. Frank Baum', 1913, 'Reilly & Britton', 341, 'childrens fantasy', 'Oz, Quilts', 'She is sewn together to be an obedient servant. There is too much cleverness in the mixture.'),
  ('Tik-Tok of Oz', 'L. Frank Baum', 1914, 'Reilly & Britton', 272, 'childrens fantasy', 'Oz, Robots', null),
  ('The Scarecrow of Oz', 'L. Frank Baum', 1915, 'Reilly & Britton', 288, 'childrens fantasy', 'Oz', null),
  ('The Lost Princess of Oz', 'L. Frank Baum', 1917, 'Reilly & Britton', 312, 'childrens fantasy', 'Oz, Princesses', null),
  ('Glinda of Oz', 'L. Frank Baum', 1920, 'Reilly & Lee', 279, 'childrens fantasy', 'Oz, Witches', null),
  ('The Tale of Peter Rabbit', 'Beatrix Potter', 1902, 'Frederick Warne', 98, 'childrens classics', 'Rabbits, Gardens', 'His father had an accident there. Peter goes anyway, for the radishes.'),
  ('The Tailor of Gloucester', 'Beatrix Potter', 1903, 'Frederick Warne', 85, 'childrens', 'Mice, Christmas, Tailors', 'The coat must be ready for Christmas morning, the tailor is ill, and there is no more twist.'),
  ('The Railway Children', 'E. Nesbit', 1906, 'Wells Gardner, Darton & Co.', 309, 'childrens classics', 'Railways, Family', 'Father has gone away and nobody says where. There are trains at the bottom of the hill to wave to.'),
  ('Five Children and It', 'E. Nesbit', 1902, 'T. Fisher Unwin', 301, 'childrens fantasy classics', 'Wishes, Sand', 'A wish a day, gone at sunset. Not one of them turns out as planned.'),
  ('The Story of the Treasure Seekers', 'E. Nesbit', 1899, 'T. Fisher Unwin', 296, 'childrens humor', 'Family, London', 'One of the six children tells this story, but he won''t say which. It is Oswald.'),
  ('Peter and Wendy', 'J. M. Barrie', 1911, 'Hodder & Stoughton', 267, 'childrens fantasy classics', 'Pirates, Growing up, Islands', 'Second to the right, and straight on till morning. He has come back for his shadow.'),
  ('The Wind in the Willows', 'Kenneth Grahame', 1908, 'Methuen', 302, 'childrens classics', 'Rivers, Friendship, Motor cars', 'A mole gives up on spring-cleaning and discovers the river, a friend, and the trouble with Toad.'),
  ('The Secret Garden', 'Frances Hodgson Burnett', 1911, 'Frederick A. Stokes', 375, 'childrens classics', 'Gardens, Yorkshire, Orphans', 'A sour girl, a robin and a key. The garden does the rest.'),
  ('A Little Princess', 'Frances Hodgson Burnett', 1905, 'Charles Scribner''s Sons', 266, 'childrens classics', 'Schools, London, Orphans', 'Sara Crewe loses everything but her manners and moves to the attic, where she gets on well with the rat.'),
  ('Winnie-the-Pooh', 'A. A. Milne', 1926, 'Methuen', 158, 'childrens humor classics', 'Bears, Honey, Friendship', 'A bear of very little brain lives in a forest under the name of Sanders, and is often hungry at eleven.'),
  ('The House at Pooh Corner', 'A. A. Milne', 1928, 'Methuen', 178, 'childrens humor classics', 'Bears, Tigers, Friendship', 'A house for Eeyore, a bouncing Tigger, and a last game at the bridge.'),
  ('When We Were Very Young', 'A. A. Milne', 1924, 'Methuen', 100, 'poetry childrens', 'Childhood, London', null),
  ('Mary Poppins', 'P. L. Travers', 1934, 'Gerald Howe', 206, 'childrens fantasy', 'Nannies, London', 'The east wind blows her to the door. She gives no references and slides up the banister.'),
  ('Swallows and Amazons', 'Arthur Ransome', 1930, 'Jonathan Cape', 375, 'childrens classics', 'Sailing, Islands, Lake District', 'Four children, one small boat, an island, and a telegram that lets them.'),
  ('Winter Holiday', 'Arthur Ransome', 1933, 'Jonathan Cape', 351, 'childrens', 'Snow, Lake District, Expeditions', null),
  ('The Box of Delights', 'John Masefield', 1935, 'William Heinemann', 417, 'childrens fantasy', 'Christmas, Wolves, Magic', 'The wolves are running, says the old Punch and Judy man, and hands the boy a small box.'),
  ('Ballet Shoes', 'Noel Streatfeild', 1936, 'J. M. Dent', 294, 'childrens', 'Dancing, Sisters, London', 'Three adopted sisters, an uncle long overdue, and a house full of lodgers who can teach.'),
  ('The Borrowers', 'Mary Norton', 1952, 'J. M. Dent', 159, 'childrens fantasy', 'Little people, Houses', 'Where do all the safety pins go? Pod could tell you, but then you would have seen him.'),
  ('Tom''s Midnight Garden', 'Philippa Pearce', 1958, 'Oxford University Press', 229, 'childrens fantasy classics', 'Gardens, Time travel, Clocks', 'The grandfather clock strikes thirteen, and behind the house is a garden that isn''t there by day.'),
  ('A Bear Called Paddington', 'Michael Bond', 1958, 'Collins', 128, 'childrens humor', 'Bears, London, Marmalade', 'He sits on his suitcase at the station, with a label round his neck and half a sandwich under his hat.'),
  ('The Children of Green Knowe', 'Lucy M. Boston', 1954, 'Faber and Faber', 157, 'childrens fantasy', 'Ghosts, Floods, Houses', null),
  ('The Eagle of the Ninth', 'Rosemary Sutcliff', 1954, 'Oxford University Press', 255, 'historical_fiction young_adult', 'Romans, Scotland, Friendship', 'A whole legion marched north into the mist. Years later the commander''s son goes to look for it.'),
  ('Anne of Green Gables', 'L. M. Montgomery', 1908, 'L. C. Page', 429, 'young_adult childrens classics', 'Green Gables, Orphans, Canada', 'The Cuthberts asked for a boy to help on the farm. What gets off the train is Anne, with an e.'),
  ('Anne of Avonlea', 'L. M. Montgomery', 1909, 'L. C. Page', 367, 'young_adult classics', 'Green Gables, Teachers, Canada', 'Anne is sixteen and a teacher, and has sold the neighbour''s cow by mistake.'),
  ('Anne of the Island', 'L. M. Montgomery', 1915, 'L. C. Page', 326, 'young_adult romance', 'Green Gables, Universities, Canada', null),
  ('Anne''s House of Dreams', 'L. M. Montgomery', 1917, 'Frederick A. Stokes', 346, 'young_adult romance', 'Green Gables, Marriage, Canada', null),
  ('Rainbow Valley', 'L. M. Montgomery', 1919, 'Frederick A. Stokes', 341, 'young_adult', 'Green Gables, Family, Canada', null),
  ('Rilla of Ingleside', 'L. M. Montgomery', 1921, 'Frederick A. Stokes', 370, 'young_adult historical_fiction', 'Green Gables, First World War, Canada', null),
  ('Emily of New Moon', 'L. M. Montgomery', 1923, 'Frederick A. Stokes', 351, 'young_adult classics', 'Writers, Orphans, Canada', 'She writes letters to her dead father on the back of old bills, and means to climb the Alpine path.'),
  ('The Blue Castle', 'L. M. Montgomery', 1926, 'Frederick A. Stokes', 310, 'romance humor', 'Canada, Second chances', 'Valancy is twenty-nine, has done as she was told all her life, and has just been given a year to live.'),
  ('Charlotte''s Web', 'E. B. White', 1952, 'Harper & Brothers', 184, 'childrens classics', 'Spiders, Pigs, Friendship', 'A pig is worried about Christmas, and rightly so. A spider has an idea, and can spell.'),
  ('Stuart Little', 'E. B. White', 1945, 'Harper & Brothers', 131, 'childrens humor', 'Mice, New York', 'The Littles'' second son is two inches high, very polite and a good sailor.'),
  ('Little House in the Big Woods', 'Laura Ingalls Wilder', 1932, 'Harper & Brothers', 176, 'childrens historical_fiction', 'Little House, Pioneers, Winter', 'Smoked meat in a hollow tree, a fiddle in the evening, and the nearest neighbour a day away.'),
  ('Little House on the Prairie', 'Laura Ingalls Wilder', 1935, 'Harper & Brothers', 200, 'childrens historical_fiction', 'Little House, Pioneers', null),
  ('The Long Winter', 'Laura Ingalls Wilder', 1940, 'Harper & Brothers', 325, 'childrens historical_fiction', 'Little House, Pioneers, Winter', 'Seven months of blizzards, no trains, and hay twisted into sticks for the stove.'),
  ('The Cat in the Hat', 'Dr. Seuss', 1957, 'Random House', 61, 'childrens humor poetry', 'Cats, Rain', null),
  ('The Story of Doctor Dolittle', 'Hugh Lofting', 1920, 'Frederick A. Stokes', 180, 'childrens humor', 'Animals, Language, Sea voyages', 'His parrot teaches him the animals'' languages, and his patients'' owners stop coming.'),
  ('Madeline', 'Ludwig Bemelmans', 1939, 'Simon & Schuster', 46, 'childrens', 'Paris, Schools', null),
  ('Goodnight Moon', 'Margaret Wise Brown', 1947, 'Harper & Brothers', 32, 'childrens', 'Bedtime, Rabbits', null),
  -- The Americas, Africa and the rest of the English-speaking world
  ('The Autobiography of Benjamin Franklin', 'Benjamin Franklin', 1791, null, 160, 'biography classics nonfiction', 'Printers, Virtue, Philadelphia', null),
  ('The Sketch Book of Geoffrey Crayon, Gent.', 'Washington Irving', 1819, 'C. S. Van Winkle', 352, 'short_stories classics', 'Ghosts, Hudson Valley', null),
  ('The Last of the Mohicans: A Narrative of 1757', 'James Fenimore Cooper', 1826, 'Carey & Lea', 384, 'historical_fiction classics', 'Leatherstocking, Wilderness', 'Two sisters travel through the woods to their father''s fort, with a guide whom nobody knows.'),
  ('The Deerslayer', 'James Fenimore Cooper', 1841, 'Lea & Blanchard', 560, 'historical_fiction classics', 'Leatherstocking, Wilderness', null),
  ('The Narrative of Arthur Gordon Pym of Nantucket', 'Edgar Allan Poe', 1838, 'Harper & Brothers', 201, 'horror classics', 'Sea voyages, Antarctica', null),
  ('Tales of the Grotesque and Arabesque', 'Edgar Allan Poe', 1840, 'Lea & Blanchard', 488, 'horror short_stories classics', 'Madness, Haunted houses', 'A house with a crack down the middle, and twenty-four other reasons to leave the light on.'),
  ('The Raven and Other Poems', 'Edgar Allan Poe', 1845, 'Wiley & Putnam', 91, 'poetry horror classics', 'Ravens, Grief', null),
  ('Narrative of the Life of Frederick Douglass, an American Slave', 'Frederick Douglass', 1845, 'Anti-Slavery Office', 125, 'biography history classics', 'Slavery, Freedom, Reading', 'A boy trades bread for reading lessons in the streets of Baltimore, and writes himself free.'),
  ('Incidents in the Life of a Slave Girl', 'Harriet Jacobs', 1861, null, 306, 'biography history classics', 'Slavery, Freedom, Hiding', null),
  ('The Scarlet Letter: A Romance', 'Nathaniel Hawthorne', 1850, 'Ticknor, Reed & Fields', 322, 'classics historical_fiction', 'Puritans, Guilt, New England', 'She wears her punishment on her breast, in such fine embroidery that it looks like pride.'),
  ('The House of the Seven Gables', 'Nathaniel Hawthorne', 1851, 'Ticknor, Reed & Fields', 344, 'classics horror', 'Curses, New England', null),
  ('Moby-Dick: Or, the Whale', 'Herman Melville', 1851, 'Harper & Brothers', 635, 'classics literary_fiction', 'Whales, Sea voyages, Obsession', 'Everything there is to know about whales, told by the only man left to tell it.'),
  ('Bartleby, the Scrivener: A Story of Wall Street', 'Herman Melville', 1853, null, 64, 'short_stories classics', 'Clerks, Offices, Refusal', 'A lawyer hires a quiet copyist who one day would prefer not to.'),
  ('Billy Budd, Sailor', 'Herman Melville', 1924, null, 128, 'classics', 'Sailors, Justice', null),
  ('Walden: Or, Life in the Woods', 'Henry David Thoreau', 1854, 'Ticknor & Fields', 357, 'nonfiction classics', 'Solitude, Nature, Ponds', 'Twenty-eight dollars and twelve and a half cents for a house, and two years to find out what else he could do without.'),
  ('Nature', 'Ralph Waldo Emerson', 1836, 'James Munroe', 95, 'nonfiction classics', 'Philosophy, Solitude', null),
  ('Uncle Tom''s Cabin: Life Among the Lowly', 'Harriet Beecher Stowe', 1852, 'John P. Jewett', 438, 'classics historical_fiction', 'Slavery', 'A good man is sold to settle a debt, and a mother runs across the river ice with her child.'),
  ('Leaves of Grass', 'Walt Whitman', 1855, null, 384, 'poetry classics', 'America, The body, Grass', 'He contains multitudes, and kept adding to them for forty years.'),
  ('Poems by Emily Dickinson', 'Emily Dickinson', 1890, 'Roberts Brothers', 152, 'poetry classics', 'Death, Bees, Hope', 'She sewed them into little books and put them in a drawer.'),
  ('Little Women', 'Louisa May Alcott', 1868, 'Roberts Brothers', 536, 'young_adult classics childrens', 'Sisters, Growing up, Writers', 'Four sisters, no money, one piano next door, and Jo writing in the attic with an apple.'),
  ('Little Men', 'Louisa May Alcott', 1871, 'Roberts Brothers', 376, 'childrens classics', 'Schools, Boys', null),
  ('Jo''s Boys', 'Louisa May Alcott', 1886, 'Roberts Brothers', 365, 'childrens classics', 'Schools, Growing up', null),
  ('The Innocents Abroad: Or, the New Pilgrims'' Progress', 'Mark Twain', 1869, 'American Publishing Company', 651, 'humor nonfiction classics', 'Travel, Pilgrims, Sea voyages', null),
  ('Roughing It', 'Mark Twain', 1872, 'American Publishing Company', 591, 'humor nonfiction biography', 'The West, Silver', null),
  ('The Gilded Age: A Tale of To-Day', 'Mark Twain; Charles Dudley Warner', 1873, 'American Publishing Company', 574, 'humor classics', 'Politics, Swindlers', null),
  ('The Adventures of Tom Sawyer', 'Mark Twain', 1876, 'American Publishing Company', 275, 'young_adult classics humor', 'Mississippi, Boys, Fences', 'He has a fence to whitewash, and before long other boys are paying him for the privilege.'),
  ('The Prince and the Pauper', 'Mark Twain', 1881, 'James R. Osgood', 411, 'young_adult historical_fiction classics', 'Doubles, Kings, London', 'They change clothes for fun, and the guard throws out the wrong boy.'),
  ('Life on the Mississippi', 'Mark Twain', 1883, 'James R. Osgood', 624, 'nonfiction biography classics', 'Mississippi, Steamboats', 'Learning twelve hundred miles of river by heart, in the dark, and then again because it has moved.'),
  ('Adventures of Huckleberry Finn', 'Mark Twain', 1884, 'Chatto & Windus', 366, 'classics young_adult', 'Mississippi, Slavery, Rafts', 'A boy who has run from his father and a man who has run from slavery share a raft.'),
  ('A Connecticut Yankee in King Arthur''s Court', 'Mark Twain', 1889, 'Charles L. Webster', 575, 'humor science_fiction classics', 'King Arthur, Time travel', 'A mechanic is hit on the head and wakes up in Camelot. He starts with soap.'),
  ('Pudd''nhead Wilson', 'Mark Twain', 1894, 'American Publishing Company', 320, 'humor mystery classics', 'Fingerprints, Slavery, Doubles', null),
  ('Daisy Miller', 'Henry James', 1879, 'Harper & Brothers', 116, 'classics', 'Rome, Society', null),
  ('Washington Square', 'Henry James', 1880, 'Harper & Brothers', 266, 'classics romance', 'New York, Fathers and daughters', 'A plain girl, a handsome suitor, and a father who is right about him in the cruellest way.'),
  ('The Portrait of a Lady', 'Henry James', 1881, 'Macmillan', 608, 'classics literary_fiction', 'Independence, Italy, Marriage', 'Isabel Archer turns down two good men to keep her freedom, and then loses it to the worst.'),
  ('The Bostonians', 'Henry James', 1886, 'Macmillan', 449, 'classics', 'Boston, Suffragettes', null),
  ('The Aspern Papers', 'Henry James', 1888, 'Macmillan', 128, 'classics', 'Venice, Letters, Poets', null),
  ('The Turn of the Screw', 'Henry James', 1898, 'William Heinemann', 136, 'horror classics', 'Ghosts, Governesses, Country houses', 'The new governess sees two people at the windows. The children say that they see nothing.'),
  ('The Wings of the Dove', 'Henry James', 1902, 'Charles Scribner''s Sons', 576, 'classics literary_fiction', 'Venice, Inheritance', null),
  ('The Ambassadors', 'Henry James', 1903, 'Methuen', 458, 'classics literary_fiction', 'Paris, Second chances', null),
  ('The Awakening', 'Kate Chopin', 1899, 'Herbert S. Stone', 303, 'classics literary_fiction', 'New Orleans, Marriage, The sea', 'On an island one summer a married woman learns to swim.'),
  ('The Yellow Wallpaper', 'Charlotte Perkins Gilman', 1892, null, 48, 'horror short_stories classics', 'Madness, Marriage, Rooms', 'She is told to rest, in a room with barred windows and the ugliest paper she has ever seen.'),
  ('Herland', 'Charlotte Perkins Gilman', 1915, null, 147, 'science_fiction classics', 'Utopias, Women', null),
  ('The Red Badge of Courage', 'Stephen Crane', 1895, 'D. Appleton', 233, 'historical_fiction classics', 'American Civil War, Fear', null),
  ('The Country of the Pointed Firs', 'Sarah Orne Jewett', 1896, 'Houghton, Mifflin', 213, 'classics short_stories', 'Maine, The sea, Herbs', null),
  ('The Call of the Wild', 'Jack London', 1903, 'Macmillan', 231, 'classics young_adult', 'Dogs, The Arctic, Gold', 'A judge''s dog is stolen from his sunny garden and learns what snow is.'),
  ('White Fang', 'Jack London', 1906, 'Macmillan', 327, 'classics young_adult', 'Wolves, The Arctic', null),
  ('Martin Eden', 'Jack London', 1909, 'Macmillan', 411, 'classics', 'Writers, Sailors', null),
  ('The Devil''s Dictionary', 'Ambrose Bierce', 1911, null, 248, 'humor classics nonfiction', 'Words, Satire', '"Year: a period of three hundred and sixty-five disappointments." And so on, from A to Z.'),
  ('The Souls of Black Folk', 'W. E. B. Du Bois', 1903, 'A. C. McClurg', 264, 'nonfiction history classics', 'Essays, Freedom', null),
  ('The Jungle', 'Upton Sinclair', 1906, 'Doubleday, Page', 413, 'classics', 'Chicago, Immigrants', null),
  ('The House of Mirth', 'Edith Wharton', 1905, 'Charles Scribner''s Sons', 533, 'classics literary_fiction', 'New York, Society, Money', 'Lily Bart is twenty-nine, lovely and in debt, and each time a rich man is about to ask, she spoils it.'),
  ('Ethan Frome', 'Edith Wharton', 1911, 'Charles Scribner''s Sons', 195, 'classics', 'New England, Winter, Marriage', 'One sled, two lovers, and the longest winter in Massachusetts.'),
  ('The Age of Innocence', 'Edith Wharton', 1920, 'D. Appleton', 365, 'classics literary_fiction romance', 'New York, Society, Marriage', 'In old New York nobody says anything, and Newland Archer hears every word of it.'),
  ('O Pioneers!', 'Willa Cather', 1913, 'Houghton Mifflin', 309, 'classics historical_fiction', 'Prairies, Pioneers', null),
  ('My Ántonia', 'Willa Cather', 1918, 'Houghton Mifflin', 419, 'classics historical_fiction', 'Prairies, Pioneers, Immigrants', 'A boy and a Bohemian girl arrive in Nebraska on the same train.'),
  ('Death Comes for the Archbishop', 'Willa Cather', 1927, 'Alfred A. Knopf', 303, 'classics historical_fiction', 'New Mexico, Clergy, Deserts', null),
  ('Winesburg, Ohio', 'Sherwood Anderson', 1919, 'B. W. Huebsch', 303, 'classics short_stories', 'Small towns, Loneliness', null),
  ('Main Street', 'Sinclair Lewis', 1920, 'Harcourt, Brace and Howe', 451, 'classics humor', 'Small towns, Marriage', null),
  ('Babbitt', 'Sinclair Lewis', 1922, 'Harcourt, Brace', 401, 'classics humor', 'Business, Conformity', 'He has the right car, the right club and the right opinions, and dreams of running away.'),
  ('The Great Gatsby', 'F. Scott Fitzgerald', 1925, 'Charles Scribner''s Sons', 218, 'classics literary_fiction', 'Long Island, Money, Parties', 'Every weekend the whole of New York comes to his house, except the one person he gives the parties for.'),
  ('Tender Is the Night', 'F. Scott Fitzgerald', 1934, 'Charles Scribner''s Sons', 408, 'classics literary_fiction', 'The Riviera, Marriage', null),
  ('The Sun Also Rises', 'Ernest Hemingway', 1926, 'Charles Scribner''s Sons', 259, 'classics literary_fiction', 'Paris, Spain, Bullfighting', 'They drink in Paris, they drink in Pamplona, and nobody says what is wrong.'),
  ('A Farewell to Arms', 'Ernest Hemingway', 1929, 'Charles Scribner''s Sons', 355, 'classics romance', 'First World War, Italy', 'An ambulance driver, a nurse, and the rain.'),
  ('For Whom the Bell Tolls', 'Ernest Hemingway', 1940, 'Charles Scribner''s Sons', 471, 'classics historical_fiction', 'Spanish Civil War', null),
  ('The Old Man and the Sea', 'Ernest Hemingway', 1952, 'Charles Scribner''s Sons', 140, 'classics literary_fiction', 'Fishing, Old age, Cuba', 'Eighty-four days without a fish, and then one that is longer than the boat.'),
  ('Gentlemen Prefer Blondes: The Intimate Diary of a Professional Lady', 'Anita Loos', 1925, 'Boni & Liveright', 217, 'humor classics', 'Diaries, Travel, Diamonds', null),
  ('The Sound and the Fury', 'William Faulkner', 1929, 'Jonathan Cape and Harrison Smith', 401, 'classics literary_fiction', 'Mississippi, Family', null),
  ('As I Lay Dying', 'William Faulkner', 1930, 'Jonathan Cape and Harrison Smith', 254, 'classics literary_fiction', 'Mississippi, Funerals, Family', 'A family takes its mother to be buried, forty miles by wagon, each with a reason of their own for going to town.'),
  ('Passing', 'Nella Larsen', 1929, 'Alfred A. Knopf', 216, 'classics literary_fiction', 'Harlem, Identity, Friendship', 'Two old friends meet on a hotel roof. One of them is keeping a secret from her husband; both are keeping one from the waiter.'),
  ('The Weary Blues', 'Langston Hughes', 1926, 'Alfred A. Knopf', 109, 'poetry classics', 'Harlem, Jazz', null),
  ('Their Eyes Were Watching God', 'Zora Neale Hurston', 1937, 'J. B. Lippincott', 286, 'classics literary_fiction romance', 'Florida, Storms, Independence', 'Janie comes home in muddy overalls, past a porch full of neighbours, and tells her best friend where she has been.'),
  ('Of Mice and Men', 'John Steinbeck', 1937, 'Covici Friede', 187, 'classics', 'California, Friendship, Farming', 'Two men want a little house, a few acres and rabbits.'),
  ('The Grapes of Wrath', 'John Steinbeck', 1939, 'Viking Press', 619, 'classics historical_fiction', 'California, Migration, Family', 'The bank has taken the farm, so the Joads load everybody onto the truck and drive west.'),
  ('Cannery Row', 'John Steinbeck', 1945, 'Viking Press', 208, 'classics humor', 'California, Friendship', 'Mack and the boys would like to do something nice for Doc. It will be a party, and there will be frogs.'),
  ('East of Eden', 'John Steinbeck', 1952, 'Viking Press', 602, 'classics historical_fiction', 'California, Brothers, Family', 'Two families in one valley, and the oldest story about brothers told twice.'),
  ('Gone with the Wind', 'Margaret Mitchell', 1936, 'Macmillan', 1037, 'historical_fiction romance classics', 'American Civil War, Georgia', null),
  ('The Heart Is a Lonely Hunter', 'Carson McCullers', 1940, 'Houghton Mifflin', 356, 'classics literary_fiction', 'Loneliness, Small towns, Music', 'Four lonely people tell everything to a man who can''t hear, and never ask whom he talks to.'),
  ('A Tree Grows in Brooklyn', 'Betty Smith', 1943, 'Harper & Brothers', 443, 'classics young_adult historical_fiction', 'New York, Growing up, Reading', 'Francie reads her way through the library from A, on the fire escape, with peppermints.'),
  ('The Street', 'Ann Petry', 1946, 'Houghton Mifflin', 435, 'classics literary_fiction', 'Harlem, Mothers and sons', null),
  ('The Catcher in the Rye', 'J. D. Salinger', 1951, 'Little, Brown', 277, 'classics contemporary_fiction young_adult', 'New York, Schools, Growing up', 'Holden has been thrown out of another school and has three days before his parents know.'),
  ('Invisible Man', 'Ralph Ellison', 1952, 'Random House', 439, 'classics literary_fiction', 'Harlem, Identity', 'He lives in a cellar with one thousand three hundred and sixty-nine light bulbs, and tells how he got there.'),
  ('Go Tell It on the Mountain', 'James Baldwin', 1953, 'Alfred A. Knopf', 303, 'classics literary_fiction', 'Harlem, Faith, Fathers and sons', null),
  ('Giovanni''s Room', 'James Baldwin', 1956, 'Dial Press', 248, 'classics romance literary_fiction', 'Paris, Secrets', 'An American in Paris waits out the night before his lover''s execution, and tells himself the truth.'),
  ('Lolita', 'Vladimir Nabokov', 1955, 'Olympia Press', 336, 'classics literary_fiction', 'Unreliable narrators, Motels', null),
  ('Pnin', 'Vladimir Nabokov', 1957, 'Doubleday', 191, 'humor literary_fiction', 'Universities, Exile', 'Professor Pnin is on the wrong train, with the wrong lecture in his pocket, and deserves better.'),
  ('Atlas Shrugged', 'Ayn Rand', 1957, 'Random House', 1168, 'science_fiction classics', 'Railways, Business', null),
  ('On the Road', 'Jack Kerouac', 1957, 'Viking Press', 310, 'classics contemporary_fiction', 'Travel, Friendship, Jazz', 'New York to San Francisco and back, and back again, with Dean at the wheel.'),
  ('Howl and Other Poems', 'Allen Ginsberg', 1956, 'City Lights', 57, 'poetry', 'America, Madness', null),
  ('A Raisin in the Sun', 'Lorraine Hansberry', 1959, 'Random House', 142, 'classics contemporary_fiction', 'Plays, Chicago, Family', null),
  ('Maud Martha', 'Gwendolyn Brooks', 1953, 'Harper & Brothers', 180, 'literary_fiction classics', 'Chicago, Marriage', null),
  ('The Good Earth', 'Pearl S. Buck', 1931, 'John Day', 375, 'historical_fiction classics', 'China, Farming', null),
  ('My Brilliant Career', 'Miles Franklin', 1901, 'William Blackwood and Sons', 319, 'classics young_adult', 'Australia, Independence, Farming', null),
  ('Voss', 'Patrick White', 1957, 'Eyre & Spottiswoode', 478, 'historical_fiction literary_fiction', 'Australia, Expeditions', null),
  ('The Garden Party and Other Stories', 'Katherine Mansfield', 1922, 'Constable', 276, 'short_stories classics', 'New Zealand, Family, Class', 'The marquee is up, the sandwiches have flags, and a man has been killed in the lane below.'),
  ('The Story of an African Farm', 'Olive Schreiner', 1883, 'Chapman & Hall', 292, 'classics', 'South Africa, Farming', null),
  ('Cry, the Beloved Country', 'Alan Paton', 1948, 'Charles Scribner''s Sons', 278, 'classics historical_fiction', 'South Africa, Fathers and sons', null),
  ('The Grass Is Singing', 'Doris Lessing', 1950, 'Michael Joseph', 256, 'literary_fiction', 'Rhodesia, Marriage', null),
  ('The Palm-Wine Drinkard', 'Amos Tutuola', 1952, 'Faber and Faber', 125, 'fantasy classics', 'Nigeria, The dead, Journeys', 'His palm-wine tapster has died, so he sets out for the town of the dead to fetch him back.'),
  ('Things Fall Apart', 'Chinua Achebe', 1958, 'William Heinemann', 185, 'classics historical_fiction', 'Nigeria, Colonialism, Fathers and sons', 'Okonkwo fears only one thing, to be like his father, and builds a life upon it.'),
  ('The Lonely Londoners', 'Sam Selvon', 1956, 'Allan Wingate', 171, 'humor literary_fiction', 'London, Immigrants, Trinidad', 'They come off the boat train into the fog, and Moses is there to meet them again, he doesn''t know why.'),
  ('Miguel Street', 'V. S. Naipaul', 1959, 'André Deutsch', 222, 'short_stories humor', 'Trinidad, Neighbours', null),
  ('Swami and Friends', 'R. K. Narayan', 1935, 'Hamish Hamilton', 252, 'humor young_adult', 'Malgudi, Schools, Cricket', null),
  ('The Guide', 'R. K. Narayan', 1958, 'Methuen', 221, 'humor literary_fiction', 'Malgudi, Swindlers, Pilgrims', 'A swindler just out of prison rests in a temple. A villager takes him for a holy man, and it grows from there.'),
  ('Untouchable', 'Mulk Raj Anand', 1935, 'Wishart', 157, 'classics literary_fiction', 'India, Caste', null),
  ('Train to Pakistan', 'Khushwant Singh', 1956, 'Chatto & Windus', 181, 'historical_fiction', 'India, Partition', null),
  ('How to Win Friends and Influence People', 'Dale Carnegie', 1936, 'Simon & Schuster', 337, 'self_help nonfiction', 'Friendship, Conversation', null),
  ('Think and Grow Rich', 'Napoleon Hill', 1937, 'The Ralston Society', 380, 'self_help', 'Money, Ambition', null),
  ('As a Man Thinketh', 'James Allen', 1903, null, 68, 'self_help nonfiction', 'Thought, Character', null),
  ('The Joy of Cooking', 'Irma S. Rombauer', 1931, 'A. C. Clayton', 395, 'nonfiction', 'Cooking', null),
  ('The Elements of Style', 'William Strunk Jr.; E. B. White', 1959, 'Macmillan', 71, 'nonfiction', 'Writing, Grammar', 'A professor''s forty-three pages, and a pupil who never forgot them. Omit needless words.'),
  ('The Sea Around Us', 'Rachel Carson', 1951, 'Oxford University Press', 250, 'science nonfiction', 'The sea, Nature', 'How the oceans came to be, what lives in the dark, and why the tide is late.'),
  ('Under the Sea-Wind', 'Rachel Carson', 1941, 'Simon & Schuster', 314, 'science nonfiction', 'The sea, Birds, Eels', null),
  ('A Sand County Almanac', 'Aldo Leopold', 1949, 'Oxford University Press', 226, 'science nonfiction', 'Nature, Seasons, Wisconsin', null),
  ('God''s Man: A Novel in Woodcuts', 'Lynd Ward', 1929, 'Jonathan Cape and Harrison Smith', 148, 'comics classics', 'Artists, Woodcuts, Bargains', 'An artist is given a magic brush by a stranger with a mask. There are no words, only woodcuts.'),
  ('Little Nemo in Slumberland', 'Winsor McCay', 1905, null, 96, 'comics childrens classics', 'Dreams, Beds', 'Every week Nemo sets out for Slumberland, and every week he falls out of bed.');

-- Books that were written in other languages.
insert into sample_works (
  full_title, authors, first_published_year, first_publisher, pages, genres, subjects, description,
  original_language, original_title
) values
  -- Antiquity and the Middle Ages, undated where nobody knows
  ('The Iliad', 'Homer', null, null, 560, 'classics poetry', 'Troy, War, Gods', 'Not the whole war: fifty days of it, and one man''s anger.', 'gre', 'Ἰλιάς'),
  ('The Odyssey', 'Homer', null, null, 416, 'classics poetry fantasy', 'Sea voyages, Homecoming, Gods', 'It is ten years from Troy to Ithaca if you annoy the god of the sea.', 'gre', 'Ὀδύσσεια'),
  ('Oedipus the King', 'Sophocles', null, null, 112, 'classics', 'Plays, Prophecy, Thebes', 'A king hunts for the murderer who has brought plague on the city, and everyone begs him to stop.', 'gre', 'Οἰδίπους Τύραννος'),
  ('Medea', 'Euripides', null, null, 96, 'classics', 'Plays, Revenge', null, 'gre', 'Μήδεια'),
  ('The Republic', 'Plato', null, null, 416, 'nonfiction classics', 'Philosophy, Justice', null, 'gre', 'Πολιτεία'),
  ('The Histories', 'Herodotus', null, null, 716, 'history nonfiction classics', 'Persia, Greece, Travel', 'He asks everyone, writes it all down, and adds that he need not believe it.', 'gre', 'Ἱστορίαι'),
  ('The Aeneid', 'Virgil', null, null, 442, 'classics poetry', 'Troy, Rome, Gods', 'A man leaves burning Troy with his father on his back, to found a city that he will never see.', 'lat', 'Aeneis'),
  ('Metamorphoses', 'Ovid', null, null, 723, 'classics poetry fantasy', 'Gods, Transformation', 'Two hundred and fifty stories in which somebody turns into something else.', 'lat', 'Metamorphoses'),
  ('The Golden Ass', 'Apuleius', null, null, 272, 'classics humor fantasy', 'Donkeys, Magic', null, 'lat', 'Asinus aureus'),
  ('Meditations', 'Marcus Aurelius', null, null, 254, 'self_help nonfiction classics', 'Philosophy, Rome', 'An emperor reminds himself, every evening and in a tent, to be patient tomorrow.', 'gre', 'Τὰ εἰς ἑαυτόν'),
  ('Letters from a Stoic', 'Seneca', null, null, 254, 'self_help nonfiction classics', 'Philosophy, Letters', 'A rich old man tells a friend how little one needs. He has thought about it, and it still helps.', 'lat', 'Epistulae morales ad Lucilium'),
  ('Confessions', 'Augustine of Hippo', null, null, 346, 'biography classics nonfiction', 'Faith, Mothers and sons', null, 'lat', 'Confessiones'),
  ('The Bhagavad Gita', null, null, null, 176, 'classics poetry', 'War, Duty', null, 'san', null),
  ('The Recognition of Śakuntalā', 'Kālidāsa', null, null, 160, 'classics romance', 'Plays, Rings, Memory', null, 'san', 'अभिज्ञानशाकुन्तलम्'),
  ('Tao Te Ching', 'Laozi', null, null, 128, 'nonfiction poetry classics', 'Philosophy, Water', 'Eighty-one short chapters about not pushing.', 'chi', '道德經'),
  ('The Art of War', 'Sun Tzu', null, null, 128, 'nonfiction classics', 'War, Strategy', null, 'chi', '孫子兵法'),
  ('The Analects', 'Confucius', null, null, 176, 'nonfiction classics', 'Philosophy, Teachers', null, 'chi', '論語'),
  ('Beowulf', null, null, null, 144, 'classics poetry fantasy', 'Monsters, Dragons, Kings', 'Something comes out of the marsh at night and eats the king''s men. After that there is its mother.', null, null),
  ('The Pillow Book', 'Sei Shōnagon', 1002, null, 419, 'nonfiction classics humor', 'Diaries, Court life, Kyoto', 'Hateful things, elegant things, things that make the heart beat faster: the lists of a lady at court who was never kind for the sake of it.', 'jpn', '枕草子'),
  ('The Tale of Genji', 'Murasaki Shikibu', 1021, null, 1216, 'classics romance', 'Court life, Kyoto, Love', 'A thousand years old, and still nobody can say whether Genji deserves any of them.', 'jpn', '源氏物語'),
  ('Rubáiyát of Omar Khayyám', 'Omar Khayyam', 1859, 'Bernard Quaritch', 108, 'poetry classics', 'Wine, Time', null, null, null),
  ('The Conference of the Birds', 'Farid ud-Din Attar', 1177, null, 240, 'poetry classics', 'Birds, Journeys', null, 'per', 'منطق الطیر'),
  ('Njal''s Saga', null, 1280, null, 384, 'classics historical_fiction', 'Iceland, Feuds, Law', 'Iceland has laws, judges and no police. It begins with an argument about where to sit.', 'ice', 'Brennu-Njáls saga'),
  ('The Divine Comedy', 'Dante Alighieri', 1321, null, 798, 'classics poetry', 'Hell, Paradise, Journeys', 'Halfway through his life a man loses his way and is shown round by a poet.', 'ita', 'Divina Commedia'),
  ('The Decameron', 'Giovanni Boccaccio', 1353, null, 1072, 'classics short_stories humor', 'Plagues, Florence', 'Ten young people flee the plague to a villa with a garden, and tell ten stories a day.', 'ita', 'Decameron'),
  ('One Thousand and One Nights', null, 1704, 'La veuve Claude Barbin', 976, 'classics short_stories fantasy', 'Baghdad, Sisters, Fables', 'She stops at dawn, always in the middle, and so lives another day.', 'fre', 'Les Mille et Une Nuits'),
  ('Romance of the Three Kingdoms', 'Luo Guanzhong', 1522, null, 2340, 'classics historical_fiction', 'China, War, Brotherhood', null, 'chi', '三國演義'),
  ('Water Margin', 'Shi Nai''an', 1589, null, 2200, 'classics historical_fiction', 'Outlaws, China', null, 'chi', '水滸傳'),
  ('Journey to the West', 'Wu Cheng''en', 1592, null, 2346, 'classics fantasy humor', 'Monkeys, Pilgrims, Demons', 'A mild monk walks to India for scriptures. His bodyguard is a monkey who once fought heaven and is not sorry.', 'chi', '西遊記'),
  ('Dream of the Red Chamber', 'Cao Xueqin', 1791, null, 2500, 'classics romance', 'Family, Gardens, Beijing', 'A boy born with a jade in his mouth, twelve girls, a garden, and a great house that is quietly running out of money.', 'chi', '紅樓夢'),
  -- Spain, Portugal and Latin America
  ('Lazarillo de Tormes', null, 1554, null, 128, 'classics humor', 'Rogues, Hunger', 'A hungry boy learns from a blind man, a mean priest and a squire who has only his toothpick.', 'spa', 'La vida de Lazarillo de Tormes y de sus fortunas y adversidades'),
  ('The Ingenious Gentleman Don Quixote of La Mancha', 'Miguel de Cervantes', 1605, 'Francisco de Robles', 1023, 'classics humor', 'Knights, Windmills, Friendship', 'He has read so many books about knights that he rides out to be one. Sancho comes along for the island.', 'spa', 'El ingenioso hidalgo don Quixote de la Mancha'),
  ('Fortunata and Jacinta', 'Benito Pérez Galdós', 1887, null, 848, 'classics literary_fiction', 'Madrid, Jealousy', null, 'spa', 'Fortunata y Jacinta'),
  ('Niebla', 'Miguel de Unamuno', 1914, 'Renacimiento', 312, 'classics literary_fiction', 'Fate, Dogs', 'A character learns that he is to die and takes the train to Salamanca, to complain to the author.', 'spa', 'Niebla'),
  ('Gypsy Ballads', 'Federico García Lorca', 1928, 'Revista de Occidente', 150, 'poetry classics', 'Andalusia, Moonlight', null, 'spa', 'Romancero gitano'),
  ('Platero and I', 'Juan Ramón Jiménez', 1914, 'La Lectura', 142, 'poetry childrens classics', 'Donkeys, Andalusia', null, 'spa', 'Platero y yo'),
  ('The Maias', 'José Maria de Eça de Queirós', 1888, 'Livraria Internacional de Ernesto Chardron', 628, 'classics literary_fiction', 'Lisbon, Family', null, 'por', 'Os Maias'),
  ('The Posthumous Memoirs of Brás Cubas', 'Machado de Assis', 1881, 'Tipografia Nacional', 256, 'classics humor', 'Rio de Janeiro, The dead', 'Being dead, he has time to write, nothing to hide and no more patience with readers.', 'por', 'Memórias póstumas de Brás Cubas'),
  ('Dom Casmurro', 'Machado de Assis', 1899, 'H. Garnier', 272, 'classics literary_fiction', 'Rio de Janeiro, Jealousy, Unreliable narrators', 'He married the girl next door. Now he is old, alone and quite certain that she deceived him. Are you?', 'por', 'Dom Casmurro'),
  ('Barren Lives', 'Graciliano Ramos', 1938, 'José Olympio', 165, 'classics literary_fiction', 'Drought, Brazil', null, 'por', 'Vidas secas'),
  ('Twenty Love Poems and a Song of Despair', 'Pablo Neruda', 1924, 'Nascimento', 92, 'poetry romance classics', 'Love, The sea', null, 'spa', 'Veinte poemas de amor y una canción desesperada'),
  ('Ficciones', 'Jorge Luis Borges', 1944, 'Sur', 203, 'short_stories fantasy classics', 'Libraries, Labyrinths, Mirrors', 'A library of all possible books, a man who forgets nothing, a lottery that nobody may refuse.', 'spa', 'Ficciones'),
  ('The Aleph', 'Jorge Luis Borges', 1949, 'Losada', 146, 'short_stories fantasy classics', 'Labyrinths, Infinity', null, 'spa', 'El Aleph'),
  ('The Invention of Morel', 'Adolfo Bioy Casares', 1940, 'Losada', 103, 'science_fiction classics', 'Islands, Machines, Love', 'A fugitive on a deserted island falls in love with a tourist who never looks at him.', 'spa', 'La invención de Morel'),
  ('Pedro Páramo', 'Juan Rulfo', 1955, 'Fondo de Cultura Económica', 124, 'classics literary_fiction', 'Mexico, The dead, Fathers and sons', 'He promised his dying mother to look for his father. In Comala everyone remembers him, and everyone is dead.', 'spa', 'Pedro Páramo'),
  ('The Kingdom of This World', 'Alejo Carpentier', 1949, 'EDIAPSA', 150, 'historical_fiction classics', 'Haiti, Revolution', null, 'spa', 'El reino de este mundo'),
  -- France
  ('Gargantua and Pantagruel', 'François Rabelais', 1532, null, 1104, 'classics humor fantasy', 'Giants, Learning', null, 'fre', 'Gargantua et Pantagruel'),
  ('Essays', 'Michel de Montaigne', 1580, 'Simon Millanges', 1344, 'nonfiction classics', 'Friendship, Philosophy, Towers', 'What do I know? he asks, in a round tower full of books, and finds that it is a good deal.', 'fre', 'Essais'),
  ('The Princess of Clèves', 'Madame de La Fayette', 1678, 'Claude Barbin', 208, 'classics romance', 'Court life, Marriage', null, 'fre', 'La Princesse de Clèves'),
  ('Fables', 'Jean de La Fontaine', 1668, 'Claude Barbin', 470, 'poetry childrens classics', 'Animals, Fables', null, 'fre', 'Fables choisies, mises en vers'),
  ('Candide: Or, Optimism', 'Voltaire', 1759, 'Cramer', 144, 'classics humor', 'Optimism, Travel, Gardens', 'All is for the best, says Doctor Pangloss, through wars, shipwreck, an earthquake and the loss of his nose.', 'fre', 'Candide, ou l''Optimisme'),
  ('Dangerous Liaisons', 'Pierre Choderlos de Laclos', 1782, 'Durand Neveu', 448, 'classics romance', 'Letters, Seduction', 'Two clever people ruin others by letter, for sport, until one of them begins to mean it.', 'fre', 'Les Liaisons dangereuses'),
  ('The Red and the Black', 'Stendhal', 1830, 'Levavasseur', 532, 'classics literary_fiction', 'Ambition, Class', 'A carpenter''s son has a fine memory, great pride and two ways up: the army and the church.', 'fre', 'Le Rouge et le Noir'),
  ('The Charterhouse of Parma', 'Stendhal', 1839, 'Ambroise Dupont', 528, 'classics historical_fiction', 'Italy, Prisons', null, 'fre', 'La Chartreuse de Parme'),
  ('Eugénie Grandet', 'Honoré de Balzac', 1833, null, 224, 'classics', 'Misers, Fathers and daughters', null, 'fre', 'Eugénie Grandet'),
  ('Old Goriot', 'Honoré de Balzac', 1835, 'Werdet', 304, 'classics', 'Paris, Fathers and daughters, Ambition', 'He made a fortune in noodles and gave it all to his daughters, who visit when they need more.', 'fre', 'Le Père Goriot'),
  ('Lost Illusions', 'Honoré de Balzac', 1837, 'Werdet', 682, 'classics literary_fiction', 'Paris, Journalists, Printers', null, 'fre', 'Illusions perdues'),
  ('Cousin Bette', 'Honoré de Balzac', 1846, null, 464, 'classics', 'Paris, Revenge', null, 'fre', 'La Cousine Bette'),
  ('The Hunchback of Notre-Dame', 'Victor Hugo', 1831, 'Charles Gosselin', 496, 'classics historical_fiction', 'Paris, Cathedrals, Bells', 'A dancer with a goat, a priest who watches her, and the bell-ringer above them all.', 'fre', 'Notre-Dame de Paris'),
  ('Les Misérables', 'Victor Hugo', 1862, 'A. Lacroix, Verboeckhoven & Cie', 1463, 'classics historical_fiction', 'Paris, Justice, Revolution', 'Nineteen years for a loaf of bread, two silver candlesticks, and an inspector who cannot let it rest.', 'fre', 'Les Misérables'),
  ('Toilers of the Sea', 'Victor Hugo', 1866, 'A. Lacroix, Verboeckhoven & Cie', 464, 'classics', 'Guernsey, The sea, Shipwrecks', null, 'fre', 'Les Travailleurs de la mer'),
  ('The Three Musketeers', 'Alexandre Dumas; Auguste Maquet', 1844, 'Baudry', 704, 'classics historical_fiction young_adult', 'Musketeers, Duels, Friendship', 'On his first day in Paris d''Artagnan arranges three duels, one after the other, and so makes three friends.', 'fre', 'Les Trois Mousquetaires'),
  ('Twenty Years After', 'Alexandre Dumas; Auguste Maquet', 1845, 'Baudry', 880, 'classics historical_fiction', 'Musketeers, Kings', null, 'fre', 'Vingt ans après'),
  ('The Count of Monte Cristo', 'Alexandre Dumas; Auguste Maquet', 1846, 'Pétion', 1276, 'classics historical_fiction', 'Revenge, Prisons, Treasure', 'Fourteen years in a dungeon give him a teacher, a map and a list of names.', 'fre', 'Le Comte de Monte-Cristo'),
  ('The Queen''s Necklace', 'Alexandre Dumas', 1849, 'Alexandre Cadot', 544, 'historical_fiction classics', 'Jewels, Paris', null, 'fre', 'Le Collier de la reine'),
  ('The Black Tulip', 'Alexandre Dumas', 1850, 'Baudry', 272, 'historical_fiction classics romance', 'Tulips, Prisons, Holland', null, 'fre', 'La Tulipe noire'),
  ('Celebrated Crimes', 'Alexandre Dumas', 1839, null, 432, 'true_crime history classics', 'Poison, Trials', null, 'fre', 'Crimes célèbres'),
  ('Carmen', 'Prosper Mérimée', 1845, null, 96, 'classics romance', 'Seville, Jealousy', 'A soldier arrests a woman from the cigar factory, and lets her go.', 'fre', 'Carmen'),
  ('The Devil''s Pool', 'George Sand', 1846, 'Desessart', 128, 'classics romance', 'Farming, Widowers', null, 'fre', 'La Mare au diable'),
  ('Les Fleurs du mal', 'Charles Baudelaire', 1857, 'Poulet-Malassis et de Broise', 256, 'poetry classics', 'Paris, Melancholy, Cats', 'Cats, clouds, perfume and boredom: six of the poems were forbidden at once.', 'fre', 'Les Fleurs du mal'),
  ('Une saison en enfer', 'Arthur Rimbaud', 1873, 'Alliance typographique', 54, 'poetry classics', 'Youth, Hell', null, 'fre', 'Une saison en enfer'),
  ('Madame Bovary', 'Gustave Flaubert', 1857, 'Michel Lévy frères', 490, 'classics literary_fiction', 'Marriage, Debt, Small towns', 'She married a country doctor and had read the wrong novels for it.', 'fre', 'Madame Bovary'),
  ('Sentimental Education', 'Gustave Flaubert', 1869, 'Michel Lévy frères', 460, 'classics literary_fiction', 'Paris, Youth, Revolution', null, 'fre', 'L''Éducation sentimentale'),
  ('Three Tales', 'Gustave Flaubert', 1877, 'Georges Charpentier', 128, 'short_stories classics', 'Servants, Parrots, Saints', 'A servant and her parrot, a saint who loved hunting, and a dance with a price.', 'fre', 'Trois contes'),
  ('Five Weeks in a Balloon', 'Jules Verne', 1863, 'Pierre-Jules Hetzel', 354, 'classics young_adult', 'Balloons, Expeditions', null, 'fre', 'Cinq semaines en ballon'),
  ('Journey to the Centre of the Earth', 'Jules Verne', 1864, 'Pierre-Jules Hetzel', 290, 'science_fiction classics young_adult', 'Volcanoes, Iceland, Expeditions', 'An old manuscript, a volcano in Iceland, and an uncle who will not wait for dinner.', 'fre', 'Voyage au centre de la Terre'),
  ('From the Earth to the Moon', 'Jules Verne', 1865, 'Pierre-Jules Hetzel', 302, 'science_fiction classics', 'The Moon, Cannons', null, 'fre', 'De la Terre à la Lune'),
  ('In Search of the Castaways', 'Jules Verne', 1868, 'Pierre-Jules Hetzel', 640, 'young_adult classics', 'Shipwrecks, Sea voyages', null, 'fre', 'Les Enfants du capitaine Grant'),
  ('Twenty Thousand Leagues under the Seas', 'Jules Verne', 1870, 'Pierre-Jules Hetzel', 434, 'science_fiction classics young_adult', 'Submarines, The sea, Exile', 'The monster that sinks ships is made of steel, and has a library of twelve thousand books.', 'fre', 'Vingt mille lieues sous les mers'),
  ('Around the World in Eighty Days', 'Jules Verne', 1873, 'Pierre-Jules Hetzel', 312, 'classics young_adult humor', 'Travel, Trains, Wagers', 'Phileas Fogg bets half his fortune on the railway timetable and spends the other half proving it.', 'fre', 'Le Tour du monde en quatre-vingts jours'),
  ('The Mysterious Island', 'Jules Verne', 1875, 'Pierre-Jules Hetzel', 616, 'science_fiction classics young_adult', 'Islands, Balloons, Survival', 'Five men, a dog and a balloon come down with one match. Somebody on the island is helping them.', 'fre', 'L''Île mystérieuse'),
  ('Michael Strogoff', 'Jules Verne', 1876, 'Pierre-Jules Hetzel', 368, 'young_adult historical_fiction', 'Siberia, Couriers', null, 'fre', 'Michel Strogoff'),
  ('The Begum''s Millions', 'Jules Verne', 1879, 'Pierre-Jules Hetzel', 196, 'science_fiction', 'Cities, Cannons', null, 'fre', 'Les Cinq Cents Millions de la Bégum'),
  ('The Green Ray', 'Jules Verne', 1882, 'Pierre-Jules Hetzel', 180, 'romance', 'Scotland, Sunsets', null, 'fre', 'Le Rayon vert'),
  ('The Carpathian Castle', 'Jules Verne', 1892, 'Pierre-Jules Hetzel', 212, 'horror science_fiction', 'Castles, Transylvania, Opera', null, 'fre', 'Le Château des Carpathes'),
  ('Thérèse Raquin', 'Émile Zola', 1867, 'A. Lacroix, Verboeckhoven & Cie', 240, 'classics thriller', 'Murder, Guilt, Paris', null, 'fre', 'Thérèse Raquin'),
  ('L''Assommoir', 'Émile Zola', 1877, 'Georges Charpentier', 464, 'classics literary_fiction', 'Rougon-Macquart, Paris, Alcoholism', null, 'fre', 'L''Assommoir'),
  ('Nana', 'Émile Zola', 1880, 'Georges Charpentier', 448, 'classics', 'Rougon-Macquart, Paris, Theatre', null, 'fre', 'Nana'),
  ('The Ladies'' Paradise', 'Émile Zola', 1883, 'Georges Charpentier', 464, 'classics romance', 'Rougon-Macquart, Department stores, Paris', 'A shop as large as a cathedral opens across the street, and sells umbrellas cheaper.', 'fre', 'Au Bonheur des Dames'),
  ('Germinal', 'Émile Zola', 1885, 'Georges Charpentier', 532, 'classics historical_fiction', 'Rougon-Macquart, Mines, Strikes', 'A young man out of work comes to the mines and goes down with the others, then comes up with an idea.', 'fre', 'Germinal'),
  ('La Bête humaine', 'Émile Zola', 1890, 'Georges Charpentier', 400, 'classics thriller', 'Rougon-Macquart, Railways, Murder', null, 'fre', 'La Bête humaine'),
  ('Bel-Ami', 'Guy de Maupassant', 1885, 'Victor Havard', 416, 'classics', 'Paris, Journalists, Ambition', null, 'fre', 'Bel-Ami'),
  ('Le Horla', 'Guy de Maupassant', 1887, 'Paul Ollendorff', 64, 'horror short_stories classics', 'Madness, Diaries', 'Somebody has drunk the water beside his bed. He lives alone.', 'fre', 'Le Horla'),
  ('Cyrano de Bergerac', 'Edmond Rostand', 1897, 'Charpentier et Fasquelle', 240, 'classics romance humor', 'Plays, Letters, Noses', 'He has a great wit, a great heart and a very great nose, so he lends his words to a handsomer man.', 'fre', 'Cyrano de Bergerac'),
  ('Arsène Lupin, Gentleman Burglar', 'Maurice Leblanc', 1907, 'Pierre Lafitte', 256, 'mystery short_stories classics', 'Arsène Lupin, Thieves', null, 'fre', 'Arsène Lupin, gentleman-cambrioleur'),
  ('The Mystery of the Yellow Room', 'Gaston Leroux', 1908, 'Pierre Lafitte', 272, 'mystery classics', 'Locked rooms, Journalists', null, 'fre', 'Le Mystère de la chambre jaune'),
  ('The Phantom of the Opera', 'Gaston Leroux', 1910, 'Pierre Lafitte', 360, 'horror romance classics', 'Opera, Paris, Masks', 'Box five is always to be kept free. It is in the ghost''s contract.', 'fre', 'Le Fantôme de l''Opéra'),
  ('Le Grand Meaulnes', 'Alain-Fournier', 1913, 'Émile-Paul frères', 220, 'classics young_adult', 'Schools, Lost places, Friendship', 'He was only lost for three days, and spends the rest of the book looking for the way back.', 'fre', 'Le Grand Meaulnes'),
  ('Swann''s Way', 'Marcel Proust', 1913, 'Bernard Grasset', 468, 'classics literary_fiction', 'In Search of Lost Time, Memory, Jealousy', 'A cake is dipped into tea, and a whole town comes out of the cup.', 'fre', 'Du côté de chez Swann'),
  ('In the Shadow of Young Girls in Flower', 'Marcel Proust', 1919, 'Gallimard', 576, 'classics literary_fiction', 'In Search of Lost Time, Seaside, Youth', null, 'fre', 'À l''ombre des jeunes filles en fleurs'),
  ('The Guermantes Way', 'Marcel Proust', 1920, 'Gallimard', 640, 'classics literary_fiction', 'In Search of Lost Time, Society', null, 'fre', 'Le Côté de Guermantes'),
  ('Time Regained', 'Marcel Proust', 1927, 'Gallimard', 464, 'classics literary_fiction', 'In Search of Lost Time, Memory, Old age', null, 'fre', 'Le Temps retrouvé'),
  ('Chéri', 'Colette', 1920, 'Arthème Fayard', 160, 'classics romance', 'Paris, Old age', null, 'fre', 'Chéri'),
  ('The Counterfeiters', 'André Gide', 1925, 'Gallimard', 480, 'classics literary_fiction', 'Writers, Paris', null, 'fre', 'Les Faux-monnayeurs'),
  ('Pietr the Latvian', 'Georges Simenon', 1931, 'Arthème Fayard', 176, 'mystery', 'Maigret, Paris, Trains', null, 'fre', 'Pietr-le-Letton'),
  ('The Yellow Dog', 'Georges Simenon', 1931, 'Arthème Fayard', 144, 'mystery', 'Maigret, Brittany, Dogs', null, 'fre', 'Le Chien jaune'),
  ('Journey to the End of the Night', 'Louis-Ferdinand Céline', 1932, 'Denoël et Steele', 464, 'classics literary_fiction', 'First World War, Doctors', null, 'fre', 'Voyage au bout de la nuit'),
  ('Nausea', 'Jean-Paul Sartre', 1938, 'Gallimard', 253, 'classics literary_fiction', 'Solitude, Chestnut trees', 'A man in a provincial town looks at a chestnut root for too long.', 'fre', 'La Nausée'),
  ('Wind, Sand and Stars', 'Antoine de Saint-Exupéry', 1939, 'Gallimard', 229, 'biography nonfiction classics', 'Flying, Deserts', null, 'fre', 'Terre des hommes'),
  ('The Little Prince', 'Antoine de Saint-Exupéry', 1943, 'Reynal & Hitchcock', 96, 'childrens fantasy classics', 'Deserts, Foxes, Stars', 'A pilot mends his engine in the desert. A small voice asks him for a drawing of a sheep.', 'fre', 'Le Petit Prince'),
  ('The Stranger', 'Albert Camus', 1942, 'Gallimard', 159, 'classics literary_fiction', 'Algiers, Trials, Sun', 'He doesn''t cry at his mother''s funeral. At his trial that will weigh more than the shots.', 'fre', 'L''Étranger'),
  ('The Plague', 'Albert Camus', 1947, 'Gallimard', 308, 'classics literary_fiction', 'Plagues, Doctors, Algeria', 'First the rats come out to die. The prefect recommends that people stay calm.', 'fre', 'La Peste'),
  ('The Second Sex', 'Simone de Beauvoir', 1949, 'Gallimard', 800, 'nonfiction classics', 'Equality, Philosophy', null, 'fre', 'Le Deuxième Sexe'),
  ('Memoirs of Hadrian', 'Marguerite Yourcenar', 1951, 'Plon', 347, 'historical_fiction classics', 'Rome, Emperors, Letters', 'An old emperor writes to the boy who will rule after him, and finds that he is writing to himself.', 'fre', 'Mémoires d''Hadrien'),
  ('Bonjour tristesse', 'Françoise Sagan', 1954, 'Julliard', 154, 'literary_fiction contemporary_fiction', 'The Riviera, Summer, Fathers and daughters', null, 'fre', 'Bonjour tristesse'),
  ('Zazie in the Metro', 'Raymond Queneau', 1959, 'Gallimard', 208, 'humor contemporary_fiction', 'Paris, Trains', null, 'fre', 'Zazie dans le métro'),
  -- Germany, Austria, Switzerland
  ('The Sorrows of Young Werther', 'Johann Wolfgang von Goethe', 1774, 'Weygand', 149, 'classics romance', 'Letters, Youth', null, 'ger', 'Die Leiden des jungen Werthers'),
  ('Faust: A Tragedy', 'Johann Wolfgang von Goethe', 1808, 'J. G. Cotta', 503, 'classics poetry', 'Plays, Devils, Bargains', null, 'ger', 'Faust. Eine Tragödie'),
  ('Elective Affinities', 'Johann Wolfgang von Goethe', 1809, 'J. G. Cotta', 272, 'classics', 'Marriage, Gardens', null, 'ger', 'Die Wahlverwandtschaften'),
  ('Grimm''s Fairy Tales', 'Jacob Grimm; Wilhelm Grimm', 1812, 'Realschulbuchhandlung', 880, 'childrens fantasy classics short_stories', 'Fairy tales, Wolves, Woods', 'Two brothers ask their neighbours for stories and write down what the old women really said, more or less.', 'ger', 'Kinder- und Hausmärchen'),
  ('The Life and Opinions of the Tomcat Murr', 'E. T. A. Hoffmann', 1819, 'Ferdinand Dümmler', 384, 'classics humor', 'Cats, Musicians', 'A learned cat writes his life on the back of another book, and the printer prints both sides.', 'ger', 'Lebens-Ansichten des Katers Murr'),
  ('Max and Moritz', 'Wilhelm Busch', 1865, 'Braun & Schneider', 56, 'comics childrens humor', 'Boys, Pranks', null, 'ger', 'Max und Moritz'),
  ('Heidi', 'Johanna Spyri', 1880, 'F. A. Perthes', 336, 'childrens classics', 'Mountains, Grandfathers, Goats', 'She is taken up the mountain to a grandfather whom the whole village fears, and gets on with him at once.', 'ger', 'Heidis Lehr- und Wanderjahre'),
  ('Thus Spoke Zarathustra', 'Friedrich Nietzsche', 1883, 'Ernst Schmeitzner', 343, 'nonfiction classics', 'Philosophy, Mountains', null, 'ger', 'Also sprach Zarathustra'),
  ('Effi Briest', 'Theodor Fontane', 1895, 'F. Fontane & Co.', 256, 'classics literary_fiction', 'Marriage, Baltic Sea', null, 'ger', 'Effi Briest'),
  ('Buddenbrooks: The Decline of a Family', 'Thomas Mann', 1901, 'S. Fischer', 731, 'classics literary_fiction historical_fiction', 'Family, Trade, Lübeck', 'Four generations of a merchant family, each with better manners and worse teeth.', 'ger', 'Buddenbrooks. Verfall einer Familie'),
  ('Death in Venice', 'Thomas Mann', 1912, 'S. Fischer', 142, 'classics literary_fiction', 'Venice, Beauty, Cholera', 'A famous writer who has never taken a day off goes to the seaside.', 'ger', 'Der Tod in Venedig'),
  ('The Magic Mountain', 'Thomas Mann', 1924, 'S. Fischer', 720, 'classics literary_fiction', 'Mountains, Illness, Time', 'He is going up for three weeks to visit his cousin.', 'ger', 'Der Zauberberg'),
  ('The Metamorphosis', 'Franz Kafka', 1915, 'Kurt Wolff', 72, 'classics short_stories fantasy', 'Family, Insects, Offices', 'Gregor Samsa wakes up as an enormous insect. What troubles him is that he has missed the train to work.', 'ger', 'Die Verwandlung'),
  ('The Trial', 'Franz Kafka', 1925, 'Die Schmiede', 411, 'classics literary_fiction', 'Law, Guilt, Offices', 'Somebody must have told lies about Josef K., for one morning he is arrested, and then goes to work.', 'ger', 'Der Process'),
  ('The Castle', 'Franz Kafka', 1926, 'Kurt Wolff', 504, 'classics literary_fiction', 'Castles, Offices, Snow', 'A land surveyor has been sent for. Nobody in the village can say by whom, or whether he may stay.', 'ger', 'Das Schloss'),
  ('The Notebooks of Malte Laurids Brigge', 'Rainer Maria Rilke', 1910, 'Insel', 304, 'classics literary_fiction', 'Paris, Childhood', null, 'ger', 'Die Aufzeichnungen des Malte Laurids Brigge'),
  ('Duino Elegies', 'Rainer Maria Rilke', 1923, 'Insel', 74, 'poetry classics', 'Angels', null, 'ger', 'Duineser Elegien'),
  ('Letters to a Young Poet', 'Rainer Maria Rilke', 1929, 'Insel', 54, 'nonfiction classics self_help', 'Letters, Writing, Solitude', 'A cadet sends his poems and asks whether they are good. He gets ten letters about patience.', 'ger', 'Briefe an einen jungen Dichter'),
  ('Demian', 'Hermann Hesse', 1919, 'S. Fischer', 256, 'classics literary_fiction', 'Growing up, Schools', null, 'ger', 'Demian'),
  ('Siddhartha', 'Hermann Hesse', 1922, 'S. Fischer', 147, 'classics literary_fiction', 'Rivers, India, Pilgrims', 'He leaves his father, the ascetics and the Buddha, then his money, and ends up beside a ferryman.', 'ger', 'Siddhartha. Eine indische Dichtung'),
  ('Steppenwolf', 'Hermann Hesse', 1927, 'S. Fischer', 289, 'classics literary_fiction', 'Loneliness, Jazz, Mirrors', 'A man of fifty who despises dance music takes lessons.', 'ger', 'Der Steppenwolf'),
  ('Narcissus and Goldmund', 'Hermann Hesse', 1930, 'S. Fischer', 417, 'classics literary_fiction', 'Monasteries, Friendship, Artists', null, 'ger', 'Narziß und Goldmund'),
  ('The Glass Bead Game', 'Hermann Hesse', 1943, 'Fretz & Wasmuth', 558, 'classics science_fiction', 'The future, Games, Learning', null, 'ger', 'Das Glasperlenspiel'),
  ('All Quiet on the Western Front', 'Erich Maria Remarque', 1929, 'Propyläen', 287, 'classics historical_fiction', 'First World War, Youth, Friendship', 'A whole class volunteers because their teacher told them to.', 'ger', 'Im Westen nichts Neues'),
  ('Emil and the Detectives', 'Erich Kästner', 1929, 'Williams & Co.', 152, 'childrens mystery classics', 'Berlin, Trains, Thieves', 'The money was pinned to his jacket when he fell asleep on the train. By evening half the children of Berlin are after the thief.', 'ger', 'Emil und die Detektive'),
  ('Berlin Alexanderplatz', 'Alfred Döblin', 1929, 'S. Fischer', 528, 'classics literary_fiction', 'Berlin, Crime', null, 'ger', 'Berlin Alexanderplatz'),
  ('Radetzky March', 'Joseph Roth', 1932, 'Gustav Kiepenheuer', 582, 'classics historical_fiction', 'Austria, Fathers and sons, Empires', 'A lieutenant saves the emperor''s life at Solferino, and his family never recovers.', 'ger', 'Radetzkymarsch'),
  ('Chess Story', 'Stefan Zweig', 1942, 'Pigmalión', 97, 'classics short_stories', 'Chess, Ships, Solitude', 'On a ship to Buenos Aires the world champion plays against a stranger who learned the game in solitary confinement.', 'ger', 'Schachnovelle'),
  ('The World of Yesterday', 'Stefan Zweig', 1942, 'Bermann-Fischer', 480, 'biography history', 'Vienna, Exile', null, 'ger', 'Die Welt von Gestern'),
  ('The Diary of a Young Girl', 'Anne Frank', 1947, 'Contact', 253, 'biography history young_adult', 'Second World War, Amsterdam, Hiding', 'She calls it Kitty and tells it everything, for two years, behind a bookcase.', 'dut', 'Het Achterhuis'),
  ('Man''s Search for Meaning', 'Viktor E. Frankl', 1946, 'Verlag für Jugend und Volk', 130, 'nonfiction biography self_help', 'Second World War, Hope', null, 'ger', 'Ein Psycholog erlebt das Konzentrationslager'),
  ('The Judge and His Hangman', 'Friedrich Dürrenmatt', 1952, 'Benziger', 150, 'mystery', 'Switzerland, Police', null, 'ger', 'Der Richter und sein Henker'),
  ('The Tin Drum', 'Günter Grass', 1959, 'Luchterhand', 736, 'classics literary_fiction', 'Danzig, Drums, Second World War', null, 'ger', 'Die Blechtrommel'),
  -- Russia
  ('Eugene Onegin', 'Alexander Pushkin', 1833, 'Alexander Smirdin', 240, 'classics poetry romance', 'Duels, Letters, St Petersburg', 'She writes him a letter. He gives her a lecture. Years later it is his turn to write.', 'rus', 'Евгений Онегин'),
  ('A Hero of Our Time', 'Mikhail Lermontov', 1840, 'Ilya Glazunov', 208, 'classics', 'Caucasus, Duels', null, 'rus', 'Герой нашего времени'),
  ('Dead Souls', 'Nikolai Gogol', 1842, null, 402, 'classics humor', 'Swindlers, Travel, Landowners', 'Chichikov travels the province and buys up dead peasants, cheaply. Everyone would like to know why, and what the going rate is.', 'rus', 'Мёртвые души'),
  ('The Overcoat', 'Nikolai Gogol', 1842, null, 64, 'classics short_stories', 'Clerks, St Petersburg, Ghosts', 'A clerk saves for a new coat through a whole winter, and wears it once.', 'rus', 'Шинель'),
  ('Fathers and Sons', 'Ivan Turgenev', 1862, null, 244, 'classics literary_fiction', 'Fathers and sons, Ideas', null, 'rus', 'Отцы и дети'),
  ('First Love', 'Ivan Turgenev', 1860, null, 107, 'classics romance', 'Summer, Fathers and sons, Youth', null, 'rus', 'Первая любовь'),
  ('Oblomov', 'Ivan Goncharov', 1859, null, 586, 'classics humor', 'Laziness, Friendship, Sofas', 'It takes him a hundred and fifty pages to get out of bed. One does see his point.', 'rus', 'Обломов'),
  ('White Nights', 'Fyodor Dostoevsky', 1848, null, 82, 'classics short_stories romance', 'St Petersburg, Loneliness', 'Four nights by the canal with a girl who is waiting for somebody else.', 'rus', 'Белые ночи'),
  ('Notes from Underground', 'Fyodor Dostoevsky', 1864, null, 136, 'classics literary_fiction', 'St Petersburg, Spite', 'He is a sick man, a spiteful man, and has been preparing this speech for forty years.', 'rus', 'Записки из подполья'),
  ('Crime and Punishment', 'Fyodor Dostoevsky', 1866, null, 545, 'classics thriller', 'St Petersburg, Murder, Guilt', 'A student has worked out why he may kill an old pawnbroker. He has not worked out the rest of his life.', 'rus', 'Преступление и наказание'),
  ('The Gambler', 'Fyodor Dostoevsky', 1867, null, 191, 'classics', 'Gambling, Spas', null, 'rus', 'Игрок'),
  ('The Idiot', 'Fyodor Dostoevsky', 1869, null, 667, 'classics literary_fiction', 'Kindness, St Petersburg', 'A kind man comes home from a clinic into a drawing room full of people who don''t know what to do with him.', 'rus', 'Идиот'),
  ('Demons', 'Fyodor Dostoevsky', 1872, null, 733, 'classics literary_fiction', 'Revolution, Small towns', null, 'rus', 'Бесы'),
  ('The Brothers Karamazov', 'Fyodor Dostoevsky', 1880, null, 796, 'classics literary_fiction', 'Brothers, Faith, Trials', 'A dreadful father, three sons, perhaps four, and one brass pestle.', 'rus', 'Братья Карамазовы'),
  ('War and Peace', 'Leo Tolstoy', 1869, null, 1225, 'classics historical_fiction', 'Napoleonic wars, Family, Moscow', 'Five families, one invasion, and a stout man with glasses who wanders through the battle in a white hat.', 'rus', 'Война и мир'),
  ('Anna Karenina', 'Leo Tolstoy', 1878, null, 864, 'classics romance literary_fiction', 'Marriage, Trains, Farming', 'Two marriages, one that ends and one that begins, and the railway between them.', 'rus', 'Анна Каренина'),
  ('The Death of Ivan Ilyich', 'Leo Tolstoy', 1886, null, 86, 'classics short_stories', 'Death, Judges', 'A judge with a pleasant and decent life bumps his side while hanging curtains.', 'rus', 'Смерть Ивана Ильича'),
  ('Resurrection', 'Leo Tolstoy', 1899, null, 483, 'classics', 'Justice, Siberia', null, 'rus', 'Воскресение'),
  ('The Seagull', 'Anton Chekhov', 1896, null, 96, 'classics', 'Plays, Actors, Lakes', null, 'rus', 'Чайка'),
  ('The Lady with the Dog', 'Anton Chekhov', 1899, null, 32, 'short_stories classics romance', 'Yalta, Marriage, Dogs', 'A seaside affair that ought to have ended with the holidays.', 'rus', 'Дама с собачкой'),
  ('The Cherry Orchard', 'Anton Chekhov', 1904, null, 96, 'classics humor', 'Plays, Orchards, Debt', 'The estate will be sold in August. They talk, they cry, they give a ball.', 'rus', 'Вишнёвый сад'),
  ('We', 'Yevgeny Zamyatin', 1924, 'E. P. Dutton', 286, 'science_fiction classics', 'Surveillance, Mathematics, The future', 'In the One State all walls are of glass, and D-503 has just developed a soul.', null, null),
  ('The Twelve Chairs', 'Ilya Ilf; Yevgeny Petrov', 1928, 'Zemlya i Fabrika', 424, 'humor classics', 'Treasure, Swindlers, Chairs', 'The diamonds are sewn into one chair out of twelve, and the chairs have just been sold.', 'rus', 'Двенадцать стульев'),
  ('Doctor Zhivago', 'Boris Pasternak', 1957, 'Feltrinelli', 592, 'classics historical_fiction romance', 'Revolution, Doctors, Poets', null, 'ita', 'Il dottor Živago'),
  -- The North
  ('Fairy Tales Told for Children', 'Hans Christian Andersen', 1835, 'C. A. Reitzel', 400, 'childrens fantasy short_stories classics', 'Fairy tales, Mermaids', 'A real princess, a tin soldier with one leg, and a mermaid who pays for every step.', 'dan', 'Eventyr, fortalte for Børn'),
  ('Fear and Trembling', 'Søren Kierkegaard', 1843, 'C. A. Reitzel', 160, 'nonfiction classics', 'Philosophy, Faith', null, 'dan', 'Frygt og Bæven'),
  ('A Doll''s House', 'Henrik Ibsen', 1879, 'Gyldendal', 120, 'classics', 'Plays, Marriage, Independence', 'Nora has one secret and eight years of being called a squirrel.', 'nor', 'Et dukkehjem'),
  ('Hunger', 'Knut Hamsun', 1890, 'P. G. Philipsen', 232, 'classics literary_fiction', 'Oslo, Writers', 'He sells his waistcoat, then his buttons, and keeps writing articles that nobody wants.', 'nor', 'Sult'),
  ('Kristin Lavransdatter: The Wreath', 'Sigrid Undset', 1920, 'H. Aschehoug', 336, 'historical_fiction classics', 'Norway, Middle Ages, Marriage', null, 'nor', 'Kransen'),
  ('The Wonderful Adventures of Nils', 'Selma Lagerlöf', 1906, 'Albert Bonnier', 528, 'childrens fantasy classics', 'Geese, Sweden, Journeys', 'A lazy boy is made as small as a thumb and sees all of Sweden from the back of a goose.', 'swe', 'Nils Holgerssons underbara resa genom Sverige'),
  ('Doctor Glas', 'Hjalmar Söderberg', 1905, 'Albert Bonnier', 150, 'classics thriller', 'Stockholm, Doctors, Diaries', null, 'swe', 'Doktor Glas'),
  ('Pippi Longstocking', 'Astrid Lindgren', 1945, 'Rabén & Sjögren', 160, 'childrens humor classics', 'Horses, Independence, Pirates', 'She is nine, lives alone with a horse and a monkey, and can lift the horse.', 'swe', 'Pippi Långstrump'),
  ('Comet in Moominland', 'Tove Jansson', 1946, 'Söderström', 192, 'childrens fantasy', 'Moomins, Comets', 'Moomintroll and Sniff set out to ask about the comet, and come back with friends and very little time.', 'swe', 'Kometjakten'),
  ('Finn Family Moomintroll', 'Tove Jansson', 1948, 'Söderström', 176, 'childrens fantasy classics', 'Moomins, Hats, Friendship', 'They find a black hat, and use it as a waste-paper basket. The eggshells turn into clouds.', 'swe', 'Trollkarlens hatt'),
  ('Moominsummer Madness', 'Tove Jansson', 1954, 'Söderström', 160, 'childrens fantasy', 'Moomins, Floods, Theatre', null, 'swe', 'Farlig midsommar'),
  ('Moominland Midwinter', 'Tove Jansson', 1957, 'Söderström', 144, 'childrens fantasy', 'Moomins, Winter, Loneliness', 'Moomintroll wakes up in January, which no Moomin has ever done, and has to get to know the snow.', 'swe', 'Trollvinter'),
  ('Independent People', 'Halldór Laxness', 1934, 'E. P. Briem', 544, 'classics historical_fiction', 'Iceland, Sheep, Independence', 'After eighteen years in service Bjartur has a farm of his own, and will let neither man nor ghost help him with it.', 'ice', 'Sjálfstætt fólk'),
  ('The Egyptian', 'Mika Waltari', 1945, 'WSOY', 512, 'historical_fiction', 'Egypt, Doctors', null, 'fin', 'Sinuhe egyptiläinen'),
  -- Middle and Eastern Europe, Italy, Greece
  ('The Prince', 'Niccolò Machiavelli', 1532, 'Antonio Blado', 140, 'nonfiction classics', 'Power, Florence', null, 'ita', 'Il Principe'),
  ('The Betrothed', 'Alessandro Manzoni', 1827, 'Vincenzo Ferrario', 720, 'classics historical_fiction romance', 'Milan, Plagues', 'Two silk weavers want to marry. A bully has bet that they won''t.', 'ita', 'I promessi sposi'),
  ('The Adventures of Pinocchio', 'Carlo Collodi', 1883, 'Felice Paggi', 236, 'childrens fantasy classics', 'Puppets, Lies, Whales', 'A piece of wood complains about being planed, and grows up into every bad habit there is.', 'ita', 'Le avventure di Pinocchio'),
  ('Zeno''s Conscience', 'Italo Svevo', 1923, 'Cappelli', 519, 'classics humor', 'Trieste, Smoking, Doctors', 'Each of his cigarettes is the last one. He keeps a list of the dates.', 'ita', 'La coscienza di Zeno'),
  ('If This Is a Man', 'Primo Levi', 1947, 'De Silva', 198, 'biography history', 'Second World War, Survival', 'A young chemist from Turin describes one year in Auschwitz, without raising his voice.', 'ita', 'Se questo è un uomo'),
  ('The Baron in the Trees', 'Italo Calvino', 1957, 'Einaudi', 217, 'fantasy literary_fiction', 'Trees, Brothers, Snails', 'A boy refuses to eat his snails, climbs a tree and never comes down again.', 'ita', 'Il barone rampante'),
  ('The Leopard', 'Giuseppe Tomasi di Lampedusa', 1958, 'Feltrinelli', 330, 'historical_fiction classics', 'Sicily, Aristocrats, Endings', 'If everything is to stay as it is, everything has to change, says the nephew, and goes off to join Garibaldi.', 'ita', 'Il Gattopardo'),
  ('Zorba the Greek', 'Nikos Kazantzakis', 1946, 'Dimitrakos', 320, 'classics literary_fiction', 'Crete, Friendship, Dancing', null, 'gre', 'Βίος και πολιτεία του Αλέξη Ζορμπά'),
  ('The Doll', 'Bolesław Prus', 1890, 'Gebethner i Wolff', 704, 'classics literary_fiction', 'Warsaw, Shopkeepers', null, 'pol', 'Lalka'),
  ('Quo Vadis: A Narrative of the Time of Nero', 'Henryk Sienkiewicz', 1896, 'Gebethner i Wolff', 589, 'historical_fiction classics', 'Rome, Faith', null, 'pol', 'Quo vadis. Powieść z czasów Nerona'),
  ('The Good Soldier Švejk', 'Jaroslav Hašek', 1921, 'A. Sauer', 752, 'humor classics', 'First World War, Obedience, Prague', 'Švejk does everything he is told, at once and with a smile. No army can survive that.', 'cze', 'Osudy dobrého vojáka Švejka za světové války'),
  ('R.U.R.', 'Karel Čapek', 1920, 'Aventinum', 96, 'science_fiction classics', 'Plays, Robots, Rebellion', 'The factory on the island sells workers who want nothing. Somebody feels sorry for them and changes the recipe.', 'cze', 'R.U.R. Rossumovi univerzální roboti'),
  ('War with the Newts', 'Karel Čapek', 1936, 'František Borový', 352, 'science_fiction humor classics', 'Newts, Trade, War', 'They are patient, quick to learn and good at building harbours. It seems a pity not to sell them tools.', 'cze', 'Válka s mloky'),
  ('The Paul Street Boys', 'Ferenc Molnár', 1907, 'Franklin', 208, 'young_adult classics', 'Budapest, Boys, Friendship', null, 'hun', 'A Pál utcai fiúk'),
  ('The Bridge on the Drina', 'Ivo Andrić', 1945, 'Prosveta', 314, 'historical_fiction classics', 'Bosnia, Bridges', null, 'scr', 'На Дрини ћуприја'),
  -- Asia and the Arab world
  ('The Narrow Road to the Deep North', 'Matsuo Bashō', 1702, null, 128, 'poetry nonfiction classics', 'Walking, Japan, Seasons', 'An old poet mends his trousers, ties a new cord to his hat and sets out on foot.', 'jpn', 'おくのほそ道'),
  ('Hokusai Manga', 'Katsushika Hokusai', 1814, 'Eirakuya Tōshirō', 460, 'manga classics', 'Sketches, Japan', null, 'jpn', '北斎漫画'),
  ('I Am a Cat', 'Natsume Sōseki', 1905, null, 480, 'classics humor', 'Cats, Teachers, Tokyo', 'It has no name yet, and a low opinion of schoolmasters.', 'jpn', '吾輩は猫である'),
  ('Botchan', 'Natsume Sōseki', 1906, null, 172, 'classics humor', 'Teachers, Schools, Japan', 'A hot-headed young man from Tokyo goes to teach in the provinces, and counts everything that is wrong with it.', 'jpn', '坊っちゃん'),
  ('Kokoro', 'Natsume Sōseki', 1914, 'Iwanami Shoten', 248, 'classics literary_fiction', 'Friendship, Guilt, Tokyo', 'A student makes friends with an older man who visits the same grave each month and won''t say whose.', 'jpn', 'こころ'),
  ('Rashōmon and Other Stories', 'Ryūnosuke Akutagawa', 1917, 'Aranda Shobō', 224, 'short_stories classics', 'Japan, Thieves, Lies', null, 'jpn', '羅生門'),
  ('Night on the Galactic Railroad', 'Kenji Miyazawa', 1934, null, 128, 'childrens fantasy classics', 'Trains, Stars, Friendship', 'A lonely boy falls asleep on a hill and boards a train that stops at the stars.', 'jpn', '銀河鉄道の夜'),
  ('Snow Country', 'Yasunari Kawabata', 1948, 'Sōgensha', 175, 'classics romance', 'Mountains, Trains, Winter', 'A man of leisure goes to the hot springs each winter, to a woman who takes him more seriously than he does.', 'jpn', '雪国'),
  ('The Makioka Sisters', 'Jun''ichirō Tanizaki', 1948, 'Chūōkōronsha', 530, 'classics literary_fiction', 'Sisters, Osaka, Marriage', 'Four sisters, one of them still to be married, and cherry blossoms once a year.', 'jpn', '細雪'),
  ('In Praise of Shadows', 'Jun''ichirō Tanizaki', 1933, null, 73, 'nonfiction classics', 'Houses, Light, Japan', null, 'jpn', '陰翳礼讃'),
  ('No Longer Human', 'Osamu Dazai', 1948, 'Chikuma Shobō', 177, 'classics literary_fiction', 'Masks, Diaries, Tokyo', null, 'jpn', '人間失格'),
  ('The Temple of the Golden Pavilion', 'Yukio Mishima', 1956, 'Shinchōsha', 262, 'classics literary_fiction', 'Kyoto, Beauty, Fire', null, 'jpn', '金閣寺'),
  ('Norakuro', 'Suihō Tagawa', 1931, 'Kōdansha', 160, 'manga childrens humor', 'Dogs, Army', null, 'jpn', 'のらくろ'),
  ('Sazae-san', 'Machiko Hasegawa', 1946, 'Shimaisha', 144, 'manga humor', 'Family, Tokyo', 'Four panels a day about a woman who is always in a hurry and often without her purse.', 'jpn', 'サザエさん'),
  ('New Treasure Island', 'Osamu Tezuka; Shichima Sakai', 1947, 'Ikuei Shuppan', 190, 'manga young_adult', 'Pirates, Islands, Treasure', null, 'jpn', '新宝島'),
  ('Metropolis', 'Osamu Tezuka', 1949, 'Ikuei Shuppan', 160, 'manga science_fiction', 'Robots, Cities', null, 'jpn', 'メトロポリス'),
  ('Astro Boy', 'Osamu Tezuka', 1952, 'Kōbunsha', 224, 'manga science_fiction childrens', 'Robots, The future, Fathers and sons', null, 'jpn', '鉄腕アトム'),
  ('Princess Knight', 'Osamu Tezuka', 1954, 'Kōdansha', 352, 'manga fantasy romance', 'Princesses, Disguise', null, 'jpn', 'リボンの騎士'),
  ('Call to Arms', 'Lu Xun', 1923, 'Xinchao She', 240, 'short_stories classics', 'China, Madness', null, 'chi', '吶喊'),
  ('Rickshaw Boy', 'Lao She', 1937, null, 300, 'classics literary_fiction', 'Beijing, Poverty', 'All he wants is a rickshaw of his own. He gets it three times.', 'chi', '駱駝祥子'),
  ('Love in a Fallen City', 'Eileen Chang', 1943, null, 128, 'romance literary_fiction', 'Hong Kong, Shanghai, Second World War', null, 'chi', '傾城之戀'),
  ('Fortress Besieged', 'Qian Zhongshu', 1947, 'Chenguang', 426, 'humor classics', 'China, Universities, Marriage', null, 'chi', '圍城'),
  ('Gitanjali', 'Rabindranath Tagore', 1910, null, 104, 'poetry classics', 'Songs, Faith, Bengal', null, 'ben', 'গীতাঞ্জলি'),
  ('The Home and the World', 'Rabindranath Tagore', 1916, null, 240, 'classics literary_fiction', 'Bengal, Marriage, Politics', null, 'ben', 'ঘরে বাইরে'),
  ('The Blind Owl', 'Sadegh Hedayat', 1936, null, 148, 'classics horror', 'Dreams, Opium', 'A painter of pen cases sees a woman through a hole in the wall where there is no hole.', 'per', 'بوف کور'),
  ('Palace Walk', 'Naguib Mahfouz', 1956, 'Maktabat Misr', 498, 'historical_fiction classics', 'Cairo, Family, Fathers and sons', 'At home he is feared, at night he sings. His wife has not left the house in twenty-five years.', 'ara', 'بين القصرين'),
  ('The Days', 'Taha Hussein', 1929, null, 406, 'biography classics', 'Egypt, Blindness, Schools', null, 'ara', 'الأيام'),
  -- Comics without many words, or in French
  ('Passionate Journey', 'Frans Masereel', 1919, null, 184, 'comics classics', 'Woodcuts, Cities', 'A man gets off a train and lives, in a hundred and sixty-seven woodcuts.', 'ger', 'Mein Stundenbuch'),
  ('The Adventures of Mr. Obadiah Oldbuck', 'Rodolphe Töpffer', 1837, null, 88, 'comics humor classics', 'Love, Pursuit', null, 'fre', 'Histoire de M. Vieux Bois'),
  ('King Ottokar''s Sceptre', 'Hergé', 1939, 'Casterman', 62, 'comics childrens', 'Tintin, Kings, Spies', 'No sceptre, no king: and it has just vanished from a locked room.', 'fre', 'Le Sceptre d''Ottokar'),
  ('The Crab with the Golden Claws', 'Hergé', 1941, 'Casterman', 62, 'comics childrens', 'Tintin, Deserts, Smuggling', null, 'fre', 'Le Crabe aux pinces d''or'),
  ('Explorers on the Moon', 'Hergé', 1954, 'Casterman', 62, 'comics childrens science_fiction', 'Tintin, The Moon', 'They have landed. There is one stowaway too many and not enough air.', 'fre', 'On a marché sur la Lune');

insert into public.works (
  id, title, subtitle, description, first_published_year, subjects, status, source, import_completed_at
)
select
  id, title, substring(full_title from ': (.*)'), description, first_published_year,
  string_to_array(subjects, ', '), 'verified', 'library_catalog', now()
from sample_works;

insert into public.authors (id, name)
select distinct pg_temp.id_of(name), name
from sample_works, string_to_table(authors, '; ') name;

insert into public.work_authors (work_id, author_id, position)
select id, pg_temp.id_of(name), position
from sample_works, string_to_table(authors, '; ') with ordinality as listed (name, position);

insert into public.work_genres (work_id, genre_slug)
select id, slug
from sample_works, string_to_table(genres, ' ') slug;

-- First editions, as far as something is known of them.
insert into public.editions (
  id, work_id, title, language, publisher, published_year, format, status, source
)
select
  pg_temp.id_of(title || ' (first edition)'), id, coalesce(original_title, title),
  coalesce(original_language, 'eng'), first_publisher, first_published_year,
  case when first_published_year < 1935 and first_publisher is not null then 'hardcover' end,
  'verified', 'library_catalog'
from sample_works
where first_published_year is not null and (first_publisher, original_title) is distinct from (null, null);

-- Editions of a publisher that doesn't exist, for page counts and a choice of formats. Their ISBNs
-- begin with 979-4, which no country has, so that they can't be those of other books.
insert into public.editions (
  id, work_id, title, language, publisher, published_year, page_count, format, isbn_13, status, source
)
select
  pg_temp.id_of(title || ' (' || format || ')'), id, title,
  case when title = original_title then original_language else 'eng' end,
  'Wren & Tallow', published_year, pages * page_percent / 100, format,
  digits || (10 - (
    select sum(substr(digits, place, 1)::int * case when place % 2 = 0 then 3 else 1 end)
    from generate_series(1, 12) place
  ) % 10) % 10,
  'verified', 'library_catalog'
from (
  select *, '9794' || lpad((row_number() over (order by title, format))::text, 8, '0') as digits
  from sample_works
  cross join (
    values ('paperback', 2016, 100, 90), ('hardcover', 2012, 108, 30), ('ebook', 2018, 96, 40),
      ('audiobook', 2021, null, 25)
  ) as printed (format, published_year, page_percent, share)
  where pg_temp.pick(title || format, 100) < share
) sample;

-- Editions that people really have on their shelves, for trying out the scanner.
insert into public.editions (
  id, work_id, title, language, publisher, published_year, page_count, format, isbn_13, isbn_10, status,
  source
)
select
  pg_temp.id_of(isbn), pg_temp.id_of(title), title, 'eng', publisher, published_year, page_count, format,
  isbn, substr(isbn, 4, 9) || substr('0123456789X', 1 + (
    select sum(substr(isbn, 3 + place, 1)::int * place) from generate_series(1, 9) place
  )::int % 11, 1),
  'verified', 'library_catalog'
from (values
  ('Pride and Prejudice', 'Penguin Classics', 2002, 480, 'paperback', '9780141439518'),
  ('Pride and Prejudice', 'Modern Library', 2000, 279, 'paperback', '9780679783268'),
  ('Sense and Sensibility', 'Penguin Classics', 2003, 409, 'paperback', '9780141439662'),
  ('Emma', 'Penguin Classics', 2003, 474, 'paperback', '9780141439587'),
  ('Persuasion', 'Penguin Classics', 2003, 249, 'paperback', '9780141439686'),
  ('Northanger Abbey', 'Penguin Classics', 2003, 254, 'paperback', '9780141439792'),
  ('Mansfield Park', 'Penguin Classics', 2003, 507, 'paperback', '9780141439808'),
  ('Jane Eyre', 'Penguin Classics', 2006, 532, 'paperback', '9780141441146'),
  ('Wuthering Heights', 'Penguin Classics', 2002, 353, 'paperback', '9780141439556'),
  ('Great Expectations', 'Penguin Classics', 2002, 544, 'paperback', '9780141439563'),
  ('A Tale of Two Cities', 'Penguin Classics', 2003, 489, 'paperback', '9780141439600'),
  ('Oliver Twist', 'Penguin Classics', 2003, 554, 'paperback', '9780141439747'),
  ('Bleak House', 'Penguin Classics', 2003, 1036, 'paperback', '9780141439723'),
  ('David Copperfield', 'Penguin Classics', 2004, 882, 'paperback', '9780140439441'),
  ('Hard Times', 'Penguin Classics', 2003, 321, 'paperback', '9780141439679'),
  ('Middlemarch', 'Penguin Classics', 2003, 880, 'paperback', '9780141439549'),
  ('Frankenstein', 'Penguin Classics', 2003, 273, 'paperback', '9780141439471'),
  ('Dracula', 'Penguin Classics', 2003, 454, 'paperback', '9780141439846'),
  ('The Picture of Dorian Gray', 'Penguin Classics', 2003, 252, 'paperback', '9780141439570'),
  ('Vanity Fair', 'Penguin Classics', 2003, 867, 'paperback', '9780141439839'),
  ('The Moonstone', 'Penguin Classics', 1998, 528, 'paperback', '9780140434088'),
  ('The Woman in White', 'Penguin Classics', 2003, 672, 'paperback', '9780141439617'),
  ('Gulliver''s Travels', 'Penguin Classics', 2003, 306, 'paperback', '9780141439495'),
  ('The Time Machine', 'Penguin Classics', 2005, 104, 'paperback', '9780141439976'),
  ('The War of the Worlds', 'Penguin Classics', 2005, 199, 'paperback', '9780141441030'),
  ('Moby-Dick', 'Penguin Classics', 2002, 720, 'paperback', '9780142437247'),
  ('The Scarlet Letter', 'Penguin Classics', 2002, 279, 'paperback', '9780142437261'),
  ('The Portrait of a Lady', 'Penguin Classics', 2003, 656, 'paperback', '9780141439631'),
  ('Adventures of Huckleberry Finn', 'Penguin Classics', 2002, 327, 'paperback', '9780142437179'),
  ('The Odyssey', 'Penguin Classics', 1999, 541, 'paperback', '9780140268867'),
  ('The Iliad', 'Penguin Classics', 1998, 683, 'paperback', '9780140275360'),
  ('Crime and Punishment', 'Penguin Classics', 2002, 671, 'paperback', '9780140449136'),
  ('The Brothers Karamazov', 'Farrar, Straus and Giroux', 2002, 796, 'paperback', '9780374528379'),
  ('War and Peace', 'Vintage', 2008, 1273, 'paperback', '9781400079988'),
  ('Anna Karenina', 'Penguin Classics', 2004, 838, 'paperback', '9780143035008'),
  ('The Count of Monte Cristo', 'Penguin Classics', 2003, 1276, 'paperback', '9780140449266'),
  ('Les Misérables', 'Signet Classics', 1987, 1463, 'mass_market', '9780451525260'),
  ('The Ingenious Gentleman Don Quixote of La Mancha', 'Ecco', 2005, 940, 'paperback', '9780060934347'),
  ('Madame Bovary', 'Penguin Classics', 2003, 335, 'paperback', '9780140449129'),
  ('Candide', 'Penguin Classics', 1990, 144, 'paperback', '9780140440041'),
  ('Meditations', 'Modern Library', 2003, 256, 'paperback', '9780812968255'),
  ('Nineteen Eighty-Four', 'Signet Classics', 1961, 328, 'mass_market', '9780451524935'),
  ('Animal Farm', 'Signet Classics', 1996, 141, 'mass_market', '9780451526342'),
  ('The Great Gatsby', 'Scribner', 2004, 180, 'paperback', '9780743273565'),
  ('The Catcher in the Rye', 'Little, Brown', 1991, 224, 'mass_market', '9780316769488'),
  ('Fahrenheit 451', 'Simon & Schuster', 2012, 249, 'paperback', '9781451673319'),
  ('Brave New World', 'Harper Perennial', 2006, 259, 'paperback', '9780060850524'),
  ('Lord of the Flies', 'Perigee', 2003, 182, 'mass_market', '9780399501487'),
  ('The Hobbit', 'Mariner Books', 2012, 300, 'paperback', '9780547928227'),
  ('The Fellowship of the Ring', 'Mariner Books', 2012, 432, 'paperback', '9780547928210'),
  ('The Two Towers', 'Mariner Books', 2012, 352, 'paperback', '9780547928203'),
  ('The Return of the King', 'Mariner Books', 2012, 432, 'paperback', '9780547928197'),
  ('The Little Prince', 'Harcourt', 2000, 96, 'paperback', '9780156012195'),
  ('The Grapes of Wrath', 'Penguin Classics', 2006, 464, 'paperback', '9780143039433'),
  ('Of Mice and Men', 'Penguin Books', 1993, 107, 'paperback', '9780140177398'),
  ('East of Eden', 'Penguin Books', 2002, 601, 'paperback', '9780142000656'),
  ('The Old Man and the Sea', 'Scribner', 1995, 127, 'paperback', '9780684801223'),
  ('The Sun Also Rises', 'Scribner', 2006, 251, 'paperback', '9780743297332'),
  ('A Farewell to Arms', 'Scribner', 1995, 332, 'paperback', '9780684801469'),
  ('For Whom the Bell Tolls', 'Scribner', 1995, 471, 'paperback', '9780684803357'),
  ('Mrs Dalloway', 'Harcourt', 1990, 194, 'paperback', '9780156628709'),
  ('To the Lighthouse', 'Harcourt', 1989, 209, 'paperback', '9780156907392'),
  ('A Room of One''s Own', 'Harcourt', 1989, 114, 'paperback', '9780156787338'),
  ('And Then There Were None', 'Harper', 2011, 300, 'paperback', '9780062073488'),
  ('Murder on the Orient Express', 'Harper', 2011, 265, 'paperback', '9780062073501'),
  ('The Stranger', 'Vintage', 1989, 123, 'paperback', '9780679720201'),
  ('The Plague', 'Vintage', 1991, 308, 'paperback', '9780679720218'),
  ('The Metamorphosis', 'Bantam Classics', 1972, 201, 'mass_market', '9780553213690'),
  ('The Trial', 'Schocken Books', 1999, 276, 'paperback', '9780805209990'),
  ('Siddhartha', 'Bantam Books', 1982, 152, 'mass_market', '9780553208849'),
  ('Steppenwolf', 'Picador', 2002, 224, 'paperback', '9780312278670'),
  ('Lolita', 'Vintage', 1989, 317, 'paperback', '9780679723165'),
  ('Invisible Man', 'Vintage', 1995, 581, 'paperback', '9780679732761'),
  ('Their Eyes Were Watching God', 'Harper Perennial', 2006, 219, 'paperback', '9780061120060'),
  ('Things Fall Apart', 'Anchor Books', 1994, 209, 'paperback', '9780385474542'),
  ('On the Road', 'Penguin Books', 1999, 307, 'paperback', '9780140283297'),
  ('The Big Sleep', 'Vintage', 1988, 231, 'paperback', '9780394758282'),
  ('The Maltese Falcon', 'Vintage', 1992, 217, 'paperback', '9780679722649'),
  ('Ulysses', 'Vintage', 1990, 783, 'paperback', '9780679722762'),
  ('Charlotte''s Web', 'HarperCollins', 2001, 184, 'paperback', '9780064400558'),
  ('The Lion, the Witch and the Wardrobe', 'HarperCollins', 1994, 206, 'paperback', '9780064471046'),
  ('Rebecca', 'Avon Books', 2006, 410, 'paperback', '9780380730407'),
  ('All Quiet on the Western Front', 'Ballantine Books', 1987, 296, 'mass_market', '9780449213940'),
  ('Foundation', 'Bantam Spectra', 1991, 296, 'mass_market', '9780553293357'),
  ('I Capture the Castle', 'St. Martin''s Griffin', 2003, 343, 'paperback', '9780312316167'),
  ('The Haunting of Hill House', 'Penguin Books', 2006, 182, 'paperback', '9780143039983'),
  ('The Talented Mr. Ripley', 'W. W. Norton', 2008, 271, 'paperback', '9780393332148'),
  ('Man''s Search for Meaning', 'Beacon Press', 2006, 165, 'paperback', '9780807014295'),
  ('The Diary of a Young Girl', 'Bantam Books', 1993, 283, 'mass_market', '9780553296983'),
  ('How to Win Friends and Influence People', 'Pocket Books', 1998, 288, 'paperback', '9780671027032'),
  ('The Elements of Style', 'Longman', 1999, 105, 'paperback', '9780205309023'),
  ('The Catcher in the Rye', 'Back Bay Books', 2001, 277, 'paperback', '9780316769174'),
  ('The Art of War', 'Shambhala', 2005, 273, 'paperback', '9781590302255'),
  ('A Tree Grows in Brooklyn', 'Harper Perennial', 2006, 496, 'paperback', '9780061120077'),
  ('The Stars My Destination', 'Vintage', 1996, 258, 'paperback', '9780679767800'),
  ('Childhood''s End', 'Del Rey', 1987, 224, 'mass_market', '9780345347954'),
  ('The Martian Chronicles', 'Simon & Schuster', 2012, 241, 'paperback', '9781451678192'),
  ('I, Robot', 'Bantam Spectra', 2004, 224, 'paperback', '9780553803709'),
  ('The Once and Future King', 'Ace Books', 1987, 639, 'mass_market', '9780441627400'),
  ('Gone with the Wind', 'Scribner', 2011, 960, 'paperback', '9781451635621')
) as known (title, publisher, published_year, page_count, format, isbn);

-- The local server draws these covers, and puts its own address in place of their host.
insert into public.covers (id, work_id, edition_id, image_url)
select id, work_id, edition_id, 'http://covers.invalid/' || id || '.svg'
from (
  select pg_temp.id_of(title || ' (cover)') as id, id as work_id, null::uuid as edition_id
  from sample_works
  where pg_temp.pick(title || 'cover', 100) < 92
  union all
  select pg_temp.id_of(id || ' (cover)'), work_id, id
  from public.editions
  where isbn_10 is not null or format = 'hardcover' and publisher = 'Wren & Tallow'
) drawn
order by edition_id is not null;


-- Readers

-- `taste` are the genres they read, null for all. `days_per_book` spreads their finished books.
create temporary table sample_readers (
  username text primary key,
  display_name text,
  bio text,
  joined_days_ago int,
  visibility text,
  taste text[],
  finished_count int,
  days_per_book int,
  owned_count int,
  saved_count int,
  id uuid generated always as (md5(username)::uuid) stored
);

insert into sample_readers values
  ('ada', 'Ada Marlow', 'Reads on trains and in the bath. Has a soft spot for houses in books, tidy or haunted.', 1460, 'everyone', null, 168, 11, 74, 48),
  ('ben', 'Ben Okafor-Lind', 'Robots, rockets, detectives. Will lend you anything but the signed ones.', 1210, 'everyone', '{science_fiction,mystery,thriller}', 64, 13, 18, 22),
  ('clara', 'Clara Winther', 'Bookseller on weekdays, rereader on Sundays. Currently out of shelf space, as ever.', 1390, 'everyone', '{literary_fiction,poetry,romance}', 92, 12, 40, 15),
  ('dimitri', 'Dimitri Vale', 'If it has fewer than six hundred pages I am not sure that it counts.', 800, 'friends', '{historical_fiction,history,biography}', 41, 19, 12, 30),
  ('edith', 'Edith Sorley', 'Retired teacher. Reads aloud to a cat.', 300, 'friends', '{childrens,young_adult}', 33, 9, 10, 8),
  ('farid', 'Farid Namdar', null, 410, 'friends_and_followers', '{poetry,short_stories,nonfiction}', 28, 14, 6, 12),
  ('greta', 'Greta Holm', 'I tell people how books end.', 200, 'everyone', '{thriller,horror}', 12, 15, 0, 3),
  ('hugo', 'Hugo Tamsin', 'Comics first, then everything that is funny.', 640, 'friends', '{humor,comics,manga}', 37, 16, 21, 9),
  ('mira', 'Mira Castell', 'Looks after the catalog. Tell me when a cover is upside down.', 1500, 'everyone', '{science,nonfiction,self_help}', 15, 40, 4, 5),
  ('nell', null, null, 0, 'friends', '{}', 0, 1, 0, 0);

insert into auth.users (id, email, encrypted_password, email_confirmed_at, raw_user_meta_data, created_at)
select
  id, username || '@example.com', extensions.crypt('reading-lamp', extensions.gen_salt('bf')),
  pg_temp.days_ago(joined_days_ago), jsonb_build_object('username', username),
  pg_temp.days_ago(joined_days_ago)
from sample_readers;

insert into public.profiles (
  id, username, display_name, bio, shelves_visibility, saved_visibility, finished_visibility,
  review_visibility, activity_visibility, created_at
)
select
  id, username, display_name, bio, visibility, 'friends', visibility, visibility, visibility,
  pg_temp.days_ago(joined_days_ago)
from sample_readers
on conflict (id) do update set
  display_name = excluded.display_name,
  bio = excluded.bio,
  shelves_visibility = excluded.shelves_visibility,
  finished_visibility = excluded.finished_visibility,
  review_visibility = excluded.review_visibility,
  activity_visibility = excluded.activity_visibility,
  created_at = excluded.created_at;

insert into public.app_admins (user_id) values (pg_temp.id_of('mira'));

insert into public.friendships (requester_id, addressee_id, status, created_at, responded_at)
select
  pg_temp.id_of(requester), pg_temp.id_of(addressee), status, pg_temp.days_ago(days),
  case status when 'accepted' then pg_temp.days_ago(days - 0.5) end
from (values
  ('ada', 'ben', 'accepted', 1100),
  ('clara', 'ada', 'accepted', 1380),
  ('dimitri', 'ada', 'accepted', 700),
  ('ada', 'hugo', 'accepted', 512),
  ('ben', 'clara', 'accepted', 900),
  ('clara', 'dimitri', 'accepted', 655),
  ('hugo', 'ben', 'accepted', 340),
  ('edith', 'ada', 'pending', 2),
  ('ada', 'mira', 'pending', 6)
) as asked (requester, addressee, status, days);

insert into public.follows (follower_id, followed_id, created_at) values
  (pg_temp.id_of('farid'), pg_temp.id_of('ada'), pg_temp.days_ago(90)),
  (pg_temp.id_of('edith'), pg_temp.id_of('clara'), pg_temp.days_ago(61)),
  (pg_temp.id_of('ada'), pg_temp.id_of('mira'), pg_temp.days_ago(250));

insert into public.blocks (blocker_id, blocked_id, created_at) values
  (pg_temp.id_of('ada'), pg_temp.id_of('greta'), pg_temp.days_ago(45));


-- Libraries

create temporary table sample_reviews (
  username text, title text, stars numeric, has_spoilers boolean, body text
);

insert into sample_reviews values
  ('ada', 'The Haunting of Hill House', 5, false, 'The first page is perfect, and then it gets worse in the best possible way. I have lived in four old houses and never once looked at a staircase like this. What frightened me most was not the knocking but how glad Eleanor is to be somewhere.

Read it in two evenings, the second one with every lamp on.'),
  ('ada', 'The Leopard', 5, false, 'A whole world goes out like a candle, and everyone at the ball notices only that it is getting late. I underlined so much that I might as well have underlined the covers.'),
  ('ada', 'Cold Comfort Farm', 4.5, false, 'I was told that you need to have read the gloomy farm novels it laughs at. You don''t. You only need relations.'),
  ('ada', 'Rebecca', 4.5, true, 'Third time, and this time I was on nobody''s side. He killed her! He says so himself, over tea as it were, and the second Mrs de Winter is simply relieved that he never loved the first. So were we, for three hundred pages. That is the trick of the book, and I still can''t see how it is done.

The house, though. I would have gone back for the azaleas.'),
  ('ada', 'The Makioka Sisters', 4, false, 'Nothing happens, year after year, and I missed them all for a week afterwards.'),
  ('ada', 'A Room of One''s Own', 5, false, null),
  ('ada', 'Three Men in a Boat (To Say Nothing of the Dog)', 4, false, 'Laughed out loud on the 7.42 and had to pretend it was a cough.'),
  ('ada', 'The Magic Mountain', 3.5, false, 'I went up for three weeks, too.

What nobody tells you is how funny it is: the thermometers, the blankets, the second breakfast. What everybody tells you is that there are long conversations about the spirit of Europe, and that is true as well. I skipped one duel of ideas and felt guilty; then I read it after all and felt virtuous; then it turned out that time had passed and it was autumn, which I suppose is what the book is about.

If you start it, start it ill, or on a long journey, or in the snow. Keep a list of who sits at which table. And do not let anybody hurry you: the people in the book have nowhere to be, and for seven hundred pages neither have you.

I take off a star for the walks and give half of it back for the gramophone.'),
  ('ada', 'Gentlemen Prefer Blondes', 4, false, 'Much cleverer than its heroine, who is much cleverer than everyone else in it.'),
  ('ada', 'Pedro Páramo', 4.5, false, 'Read it once to get lost and again to find the way. It is short enough for both in one Sunday.'),
  ('ada', 'Brideshead Revisited', 3, true, 'The first half is one long golden afternoon. Then Sebastian leaves the book, and I would rather have gone with him.'),
  ('ada', 'The Yellow Wallpaper', 5, false, 'Twenty minutes. I have not papered a room since.'),
  ('ada', 'The Borrowers', 5, false, null),
  ('ada', 'Wuthering Heights', 2.5, false, 'I know. I am sorry. I wanted to open a window and send them all to bed.'),
  ('ben', 'The Caves of Steel', 4.5, false, 'Half detective story, half a tour of a city that never sees the sky. The robot is the nicest person in it.'),
  ('ben', 'The Daughter of Time', 4, false, 'A man lies in bed and reads, and it is the most exciting chase I have read this year.'),
  ('ben', 'The Stars My Destination', 5, true, 'The burning man he keeps meeting is himself. I shouted.'),
  ('ben', 'The Murder of Roger Ackroyd', 5, false, 'If somebody tries to tell you about this book, put your fingers in your ears and hum.'),
  ('clara', 'Mrs Dalloway', 5, false, 'I read it every June, out loud where possible. This year the aeroplane made me cry, of all things.'),
  ('clara', 'The Age of Innocence', 4.5, false, 'Customers ask for a love story. I hand them this one and watch them come back two days later, quite silent.'),
  ('clara', 'Wuthering Heights', 5, false, 'Ada is wrong.'),
  ('clara', 'Goblin Market and Other Poems', 4, false, null),
  ('dimitri', 'War and Peace', 5, false, 'Finished. Starting again on Monday.'),
  ('dimitri', 'The Worst Journey in the World', 4.5, false, 'They go out in the dark at sixty below for three eggs, and he writes about his companions as if he were still ashamed to have come home. No novel this year came near it.'),
  ('dimitri', 'The Betrothed', 3.5, false, 'The plague chapters are magnificent. The betrothed are fine.'),
  ('edith', 'Tom''s Midnight Garden', 5, false, 'I have read the last page to thirty-one classes, and not once with a steady voice.'),
  ('edith', 'Emil and the Detectives', 4.5, false, 'The cat approved.'),
  ('farid', 'The Narrow Road to the Deep North', 5, false, 'A line for every mile.'),
  ('greta', 'And Then There Were None', 3, true, 'It was the judge.'),
  ('hugo', 'Right Ho, Jeeves', 5, false, 'The prize-giving is the funniest chapter in any language I can read, and in two that I can''t.'),
  ('hugo', 'God''s Man', 4, false, 'No words, and I could still hear it.');

create temporary table sample_open_reads (
  username text, title text, days int, unit text, value int, total int
);

insert into sample_open_reads values
  ('ada', 'Middlemarch', 38, 'page', 546, 880),
  ('ada', 'Gaudy Night', 8, 'page', 212, null),
  ('ada', 'The Worst Journey in the World', 24, 'percent', 62, null),
  ('ada', 'Moby-Dick', 52, 'minutes', 815, 1484),
  ('ada', 'The Pillow Book', 130, 'page', 174, null),
  ('ada', 'Emma', 2, 'page', 41, null),
  ('ben', 'The Day of the Triffids', 6, 'page', 140, null),
  ('ben', 'Gaudy Night', 12, 'page', 301, null),
  ('clara', 'Middlemarch', 40, 'page', 702, 880),
  ('clara', 'Swann''s Way', 90, 'page', 120, null),
  ('dimitri', 'The Count of Monte Cristo', 33, 'page', 640, 1276),
  ('dimitri', 'Middlemarch', 29, 'percent', 31, null),
  ('edith', 'Swallows and Amazons', 4, 'page', 88, null),
  ('farid', 'Duino Elegies', 15, 'page', 30, null),
  ('hugo', 'The Twelve Chairs', 11, 'page', 77, null),
  ('mira', 'The Sea Around Us', 20, 'page', 101, null);

create temporary table sample_stopped_reads (username text, title text, days int, page int);

insert into sample_stopped_reads values
  ('ada', 'Ulysses', 610, 203),
  ('ada', 'Clarissa', 340, 96),
  ('ada', 'Atlas Shrugged', 1020, 61),
  ('ada', 'The Faerie Queene', 760, 44),
  ('ada', 'On the Road', 205, 120),
  ('ada', 'The Glass Bead Game', 96, 188),
  ('ada', 'Lord Jim', 48, 75),
  ('ada', 'Journey to the End of the Night', 1300, 150),
  ('ben', 'The Worm Ouroboros', 150, 90),
  ('clara', 'Women in Love', 400, 210),
  ('dimitri', 'The Waves', 75, 30);

-- What else is in a library is picked by the reader's taste, with better-known books first. A book
-- with a review comes before all others, so it was finished lately.
create temporary table sample_shelves as
select
  *,
  case
    when place <= finished_count then 'finished'
    when place <= finished_count + owned_count then 'owned'
    else 'saved'
  end as shelf,
  -- Some weeks have more time for reading than others.
  current_date - (2 + days + 35 * sin(days / 50.0) + 6 * sin(days / 15.0))::int as finished_on
from (
  select *, place * days_per_book - pg_temp.pick(username || title, least(days_per_book, 9)) as days
  from (
    select
      reader.id as user_id, reader.username, reader.finished_count, reader.days_per_book,
      reader.owned_count, reader.saved_count, work.id as work_id, work.title, work.pages, review.stars,
      row_number() over (
        partition by reader.username
        order by
          review.title is null,
          work.description is null,
          pg_temp.pick(reader.username || work.title, 100000)
      )::int as place
    from sample_readers reader
    join sample_works work
      on reader.taste is null or string_to_array(work.genres, ' ') && reader.taste
        or exists (select from sample_reviews where username = reader.username and title = work.title)
    left join sample_reviews review on review.username = reader.username and review.title = work.title
    where not exists (
        select from sample_open_reads where username = reader.username and title = work.title
      )
      and not exists (
        select from sample_stopped_reads where username = reader.username and title = work.title
      )
  ) ranked
) spread
where place <= finished_count + owned_count + saved_count;

-- Of what was read years ago, people often know no more than the month or the year.
insert into public.readings (
  id, user_id, work_id, started_on, finished_on, finished_on_precision, is_finished_undated, created_at
)
select
  pg_temp.id_of(username || ' read ' || title), user_id, work_id,
  case when known = 'day' then finished_on - 2 - pages / 55 end,
  case when known <> 'nothing' then finished_on end,
  case when known in ('month', 'year') then known else 'day' end,
  known = 'nothing',
  finished_on - 2 - pages / 55 + time '20:15'
from (
  select
    *,
    case
      when finished_on > current_date - 900 then 'day'
      else (array['day', 'month', 'month', 'year', 'nothing'])[1 + pg_temp.pick(title || 'known', 5)]
    end as known
  from sample_shelves
  where shelf = 'finished'
) finished;

-- Favourites are read more than once.
insert into public.readings (
  id, user_id, work_id, finished_on, finished_on_precision, created_at
)
select
  pg_temp.id_of(username || ' first read ' || title), user_id, work_id, finished_on - 1100, 'year',
  finished_on - 1100 + time '20:15'
from sample_shelves
where shelf = 'finished' and place % 13 = 4;

insert into public.readings (id, user_id, work_id, finished_on, finished_on_precision, created_at) values (
  pg_temp.id_of('ada first read Emma'), pg_temp.id_of('ada'), pg_temp.id_of('Emma'),
  current_date - 1500, 'month', pg_temp.days_ago(1400)
);

insert into public.readings (id, user_id, work_id, started_on, total_pages, total_minutes, created_at)
select
  pg_temp.id_of(username || ' reads ' || title), pg_temp.id_of(username), pg_temp.id_of(title),
  current_date - days, case when unit = 'page' then total end, case when unit = 'minutes' then total end,
  pg_temp.days_ago(days)
from sample_open_reads;

insert into public.readings (id, user_id, work_id, started_on, stopped_on, created_at)
select
  pg_temp.id_of(username || ' stopped ' || title), pg_temp.id_of(username), pg_temp.id_of(title),
  current_date - days - 14, current_date - days, pg_temp.days_ago(days + 14)
from sample_stopped_reads;

insert into public.user_books (user_id, work_id, status, created_at)
select user_id, work_id, 'finished', least(now(), finished_on + time '21:30') from sample_shelves where shelf = 'finished'
union all
select pg_temp.id_of(username), pg_temp.id_of(title), 'reading', pg_temp.days_ago(days) from sample_open_reads
union all
select pg_temp.id_of(username), pg_temp.id_of(title), 'did_not_finish', pg_temp.days_ago(days)
from sample_stopped_reads;

-- Progress every few days, in open reads and in those that ended in the last two years.
insert into public.progress_updates (reading_id, recorded_on, page, percent, minutes, created_at)
select
  pg_temp.id_of(username || ' reads ' || title), day,
  case unit when 'page' then reached end, case unit when 'percent' then reached end,
  case unit when 'minutes' then reached end, least(now(), day + time '21:40')
from sample_open_reads
cross join lateral (
  select current_date - ago as day, ceil(value * (1 - ago / (days + 1.0)))::int as reached
  from generate_series(0, days, greatest(1, days / 12)) ago
) logged;

insert into public.progress_updates (reading_id, recorded_on, page, created_at)
select
  reading.id, day,
  ceil(pages * (day::date - started_on + 1.0) / (reading.finished_on - started_on + 1)),
  least(now(), day + time '21:40')
from sample_shelves
join public.readings reading using (user_id, work_id)
cross join lateral generate_series(reading.finished_on, started_on, interval '-2 days') day
where reading.finished_on > current_date - 730 and reading.finished_on_precision = 'day';

insert into public.progress_updates (reading_id, recorded_on, page, created_at)
select
  pg_temp.id_of(username || ' stopped ' || title), current_date - days, page, pg_temp.days_ago(days)
from sample_stopped_reads;

insert into private.reading_sessions (reading_id, started_at, ended_at)
select pg_temp.id_of('ada reads ' || title), started_at, started_at + minutes * interval '1 minute'
from (values
  ('Gaudy Night', 7, 48), ('Gaudy Night', 5, 35), ('Gaudy Night', 3, 71), ('Gaudy Night', 1, 26),
  ('Middlemarch', 30, 55), ('Middlemarch', 21, 40), ('Middlemarch', 9, 62), ('Middlemarch', 4, 33)
) as timed (title, days, minutes)
cross join lateral (select (current_date - days) + time '20:30' as started_at) evening;

-- Half of what was read stands on the shelf, and some of it twice.
insert into public.owned_copies (id, user_id, work_id, edition_id, format, created_at)
select
  pg_temp.id_of(username || ' owns ' || title || ' ' || copy.format), user_id, work_id, edition_id,
  copy.format, least(now(), finished_on + 60 + time '12:00')
from sample_shelves
cross join lateral (
  select (array['paperback', 'paperback', 'paperback', 'hardcover', 'hardcover', 'mass_market', 'ebook'])[
    1 + pg_temp.pick(username || title || 'copy', 7)
  ] as format
  union
  select 'audiobook' where pg_temp.pick(username || title || 'second copy', 12) = 0
) copy
left join (select id as edition_id from public.editions) edition
  on edition_id = pg_temp.id_of(title || ' (' || copy.format || ')')
    and pg_temp.pick(title || 'edition', 3) > 0
where shelf = 'owned' or shelf = 'finished' and pg_temp.pick(username || title || 'owned', 100) < 52;

insert into public.owned_copies (
  id, user_id, work_id, format, is_signed, signed_note, edition_note, notes, created_at
)
select
  pg_temp.id_of('ada owns signed ' || title), pg_temp.id_of('ada'), pg_temp.id_of(title), format,
  signed_note is not null, signed_note, edition_note, notes, pg_temp.days_ago(days)
from (values
  ('A Bear Called Paddington', 'hardcover', '"For Ada, who asked about the sandwich", in green ink', 'Reprint of 1974', 'From the school fair. Jam on page 12 is mine.', 1400),
  ('Tom''s Midnight Garden', 'hardcover', 'Name and date on the title page', 'First edition without its jacket', 'Found in a box of cookery books.', 820),
  ('The Hundred and One Dalmatians', 'hardcover', 'Signed on a bookplate', null, null, 510),
  ('The Palm-Wine Drinkard', 'paperback', 'Signed for somebody called Maureen', null, 'If you are Maureen, write to me.', 260),
  ('Middlemarch', 'paperback', null, 'The one with the cracked spine', 'Lent to Clara, came back with her notes. Better than mine.', 1200),
  ('Emma', 'hardcover', null, 'Small blue one, about 1930', 'Grandmother''s. Not for the bath.', 1390)
) as special (title, format, signed_note, edition_note, notes, days);

insert into public.wishlist_items (user_id, work_id, wants_to_own, edition_note, created_at)
select
  user_id, work_id, pg_temp.pick(title || 'wanted', 3) = 0,
  case when pg_temp.pick(title || 'note', 4) = 0 then 'Hardcover, if there is one' end,
  pg_temp.days_ago((place - finished_count - owned_count) * 9 - 5)
from sample_shelves
where shelf = 'saved';

-- Most finished books have stars, and some a text.
insert into public.reviews (id, user_id, work_id, stars, body, has_spoilers, created_at, updated_at)
select
  pg_temp.id_of(username || ' on ' || title), user_id, work_id,
  coalesce(
    review.stars,
    (array[2, 3, 3, 3.5, 3.5, 4, 4, 4, 4.5, 4.5, 5])[1 + pg_temp.pick(username || title || 'stars', 11)]
  ),
  review.body, coalesce(review.has_spoilers, false), reviewed_at, reviewed_at
from sample_shelves
left join sample_reviews review using (username, title)
cross join lateral (select least(now(), finished_on + time '22:10') as reviewed_at) moment
where shelf = 'finished'
  and (review.title is not null or pg_temp.pick(username || title || 'rated', 100) < 82);

insert into public.review_likes (review_id, user_id)
select review.id, liker.id
from public.reviews review
join sample_readers liker on liker.id <> review.user_id and liker.username not in ('greta', 'nell')
where body is not null and pg_temp.pick(review.id || liker.username, 100) < 45;

insert into public.review_replies (review_id, user_id, body, created_at)
select pg_temp.id_of(review), pg_temp.id_of(username), body, pg_temp.days_ago(days)
from (values
  ('ada on Wuthering Heights', 'clara', 'We are still friends. Just.', 3.0),
  ('ada on Wuthering Heights', 'ada', 'Open a window and think about it.', 2.9),
  ('ada on Wuthering Heights', 'hugo', 'Is there a version with jokes?', 2.2),
  ('ada on The Magic Mountain', 'dimitri', 'Seven hundred pages. Finally a recommendation.', 30.0),
  ('ada on The Haunting of Hill House', 'ben', 'Reading this in daylight, thank you for the warning.', 1.0),
  ('clara on Wuthering Heights', 'ada', 'I saw that.', 2.0),
  ('ben on The Murder of Roger Ackroyd', 'hugo', 'Humming.', 12.0)
) as reply (review, username, body, days);

insert into public.book_favorites (user_id, work_id, created_at)
select user_id, work_id, created_at
from public.reviews
where stars >= 4.5 and pg_temp.pick(id::text, 100) < 70;

insert into public.favorite_books (user_id, work_id, position)
select pg_temp.id_of(username), pg_temp.id_of(title), position
from (values
  ('ada', '{The Leopard,The Haunting of Hill House,A Room of One''s Own,The Borrowers}'::text[]),
  ('ben', '{The Stars My Destination,The Murder of Roger Ackroyd}'),
  ('clara', '{Wuthering Heights,Mrs Dalloway,The Age of Innocence}'),
  ('dimitri', '{War and Peace}')
) as showcase (username, titles),
unnest(titles) with ordinality as shown (title, position);

insert into public.reading_goals (user_id, year, books_target)
select pg_temp.id_of(username), extract(year from current_date) - years_ago, target
from (values
  ('ada', 0, 36), ('ada', 1, 32), ('ada', 2, 30), ('ben', 0, 24), ('clara', 0, 40), ('dimitri', 0, 12)
) as goal (username, years_ago, target);

insert into public.book_notes (
  id, user_id, work_id, reading_id, kind, body, quote_text, word, page, audience, has_spoilers, created_at
)
select
  pg_temp.id_of(username || ' notes ' || number), pg_temp.id_of(username), pg_temp.id_of(title),
  (
    select id from public.readings
    where user_id = pg_temp.id_of(username) and work_id = pg_temp.id_of(title)
    order by created_at desc
    limit 1
  ),
  kind, body, case kind when 'quote' then entry end, case kind when 'word' then entry end, page, audience,
  has_spoilers, pg_temp.days_ago(number * 3.7 + 0.2)
from (
  select *, row_number() over () as number
  from (values
    ('ada', 'Emma', 'quote', 'I am going to take a heroine whom no one but myself will much like.', 'Said to her family, not in the book. I like her very much.', null::int, 'everyone', false),
    ('ada', 'Gaudy Night', 'note', null, 'Miss Hillyard knows more than she says. Check the timetable on page 90 again.', 187, 'only_me', true),
    ('ada', 'Gaudy Night', 'word', 'gaudy', 'a feast that a college gives for its former students', 3, 'only_me', false),
    ('ada', 'Middlemarch', 'quote', 'If we had a keen vision and feeling of all ordinary human life, it would be like hearing the grass grow and the squirrel''s heart beat, and we should die of that roar which lies on the other side of silence.', 'Read this one to Clara over the phone.', 194, 'everyone', false),
    ('ada', 'Middlemarch', 'word', 'perspicacity', 'seeing clearly what others miss', 210, 'only_me', false),
    ('ada', 'Middlemarch', 'note', null, 'Everyone warns Dorothea and nobody warns Lydgate.', 301, 'friends', false),
    ('ada', 'Moby-Dick', 'quote', 'Better sleep with a sober cannibal than a drunken Christian.', null, 26, 'everyone', false),
    ('ada', 'Three Men in a Boat (To Say Nothing of the Dog)', 'quote', 'I like work: it fascinates me. I can sit and look at it for hours.', 'On the office fridge since Monday.', 145, 'everyone', false),
    ('ada', 'The Pillow Book', 'note', null, 'Own list of elegant things: snow on a letter box; someone else''s washing; the second cup.', 88, 'friends', false),
    ('ada', 'A Room of One''s Own', 'quote', 'One cannot think well, love well, sleep well, if one has not dined well.', null, 18, 'everyone', false),
    ('ada', 'Rebecca', 'note', null, 'She never gets a first name. I checked.', 400, 'friends', true),
    ('ada', 'Rebecca', 'word', 'azalea', 'a garden shrub with a great many flowers, and here with a great deal of meaning', 71, 'only_me', false),
    ('clara', 'Middlemarch', 'note', null, 'Will is a little bit of a curl with a man attached.', 388, 'everyone', false),
    ('clara', 'Mrs Dalloway', 'quote', 'Mrs. Dalloway said she would buy the flowers herself.', 'Every June.', 1, 'everyone', false),
    ('ben', 'Gaudy Night', 'note', null, 'Harriet should simply read the notes aloud at dinner and see who chokes.', 244, 'everyone', true),
    ('dimitri', 'The Count of Monte Cristo', 'quote', 'All human wisdom is contained in these two words: Wait and hope.', 'Everybody quotes the last page. I am not there yet.', null, 'friends', false),
    ('edith', 'The Wind in the Willows', 'quote', 'There is nothing—absolutely nothing—half so much worth doing as simply messing about in boats.', null, 5, 'everyone', false),
    ('ada', 'The Pillow Book', 'word', '春', null, 3, 'only_me', false),
    ('ada', 'The Pillow Book', 'word', '美しい', 'beautiful', 112, 'only_me', false)
  ) as written (username, title, kind, entry, body, page, audience, has_spoilers)
) numbered;

insert into private.book_lists (id, user_id, name, audience, created_at, updated_at)
select
  pg_temp.id_of(username || ' lists ' || name), pg_temp.id_of(username), name, audience,
  pg_temp.days_ago(days), pg_temp.days_ago(days / 3)
from (values
  ('ada', 'Houses with a will of their own', 'everyone', 700),
  ('ada', 'One evening is enough', 'friends', 420),
  ('ada', 'Messing about in boats', 'everyone', 300),
  ('ada', 'For Tom when he is ten', 'only_me', 210),
  ('ada', 'Next winter', 'only_me', 40),
  ('ben', 'Robots who deserve better', 'everyone', 500),
  ('clara', 'What I sell to people who say they don''t read', 'everyone', 610)
) as list (username, name, audience, days);

insert into private.book_list_items (list_id, work_id, position)
select pg_temp.id_of(list), pg_temp.id_of(title), position
from (values
  ('ada lists Houses with a will of their own', '{The Haunting of Hill House,Rebecca,Howards End,Brideshead Revisited,Gormenghast,I Capture the Castle,The Borrowers,The House of the Seven Gables,Bleak House}'::text[]),
  ('ada lists One evening is enough', '{The Yellow Wallpaper,Chess Story,Bartleby\, the Scrivener,The Overcoat,White Nights,The Metamorphosis,A Christmas Carol,Pedro Páramo,The Turn of the Screw}'),
  ('ada lists Messing about in boats', '{The Wind in the Willows,Three Men in a Boat (To Say Nothing of the Dog),Swallows and Amazons,The Riddle of the Sands,Moby-Dick,The Old Man and the Sea,Adventures of Huckleberry Finn}'),
  ('ada lists For Tom when he is ten', '{Emil and the Detectives,Treasure Island,The Hobbit,Tom''s Midnight Garden,Journey to the Centre of the Earth}'),
  ('ada lists Next winter', '{Moominland Midwinter,The Box of Delights,Independent People,War and Peace}'),
  ('ben lists Robots who deserve better', '{I\, Robot,R.U.R.,The Caves of Steel,Astro Boy,Tik-Tok of Oz}'),
  ('clara lists What I sell to people who say they don''t read', '{Cold Comfort Farm,Rebecca,The Thirty-Nine Steps,The Little Prince,Right Ho\, Jeeves,And Then There Were None}')
) as filled (list, titles),
unnest(titles) with ordinality as listed (title, position);

insert into private.profile_sections (
  user_id, showcase_title, is_showcase_shown, featured_list_id, featured_list_look
) values
  (pg_temp.id_of('ada'), 'If the house were on fire', true, pg_temp.id_of('ada lists Houses with a will of their own'), 'spines'),
  (pg_temp.id_of('clara'), null, true, pg_temp.id_of('clara lists What I sell to people who say they don''t read'), 'covers');

-- A book that only its sender and the admins see until somebody has looked at it.
insert into public.works (id, title, status, source, submitted_by, subjects, import_completed_at) values (
  pg_temp.id_of('Forty Puddings of the Parish'), 'Forty Puddings of the Parish', 'pending', 'user',
  pg_temp.id_of('ada'), '{}', now()
);
insert into public.owned_copies (user_id, work_id, format, notes) values (
  pg_temp.id_of('ada'), pg_temp.id_of('Forty Puddings of the Parish'), 'other', 'Stapled, 1951. Number 17 is a mistake.'
);


-- Clubs

insert into public.clubs (
  id, name, description, visibility, is_listed, has_public_preview, created_at
)
select pg_temp.id_of(name), name, description, visibility, is_listed, is_listed, pg_temp.days_ago(days)
from (values
  ('Thursday Readers', 'One long book or two short ones a season. We meet behind the bookshop, and whoever hasn''t finished makes the tea.', 'private', true, 1000),
  ('Murder Before Breakfast', 'Golden-age detective stories, read slowly enough to guess. No endings before the last Sunday of the month.', 'public', true, 420),
  ('Six Hundred Pages and Up', null, 'public', true, 260),
  ('The Marlow Cousins', 'What we read to the children, and what we read once they are asleep.', 'private', false, 150)
) as club (name, description, visibility, is_listed, days);

insert into public.club_members (club_id, user_id, role, joined_at)
select pg_temp.id_of(club), pg_temp.id_of(username), role, pg_temp.days_ago(days)
from (values
  ('Thursday Readers', 'clara', 'owner', 1000),
  ('Thursday Readers', 'ada', 'moderator', 998),
  ('Thursday Readers', 'dimitri', 'member', 640),
  ('Thursday Readers', 'hugo', 'member', 400),
  ('Thursday Readers', 'ben', 'member', 90),
  ('Murder Before Breakfast', 'ben', 'owner', 420),
  ('Murder Before Breakfast', 'farid', 'moderator', 400),
  ('Murder Before Breakfast', 'edith', 'member', 120),
  ('Six Hundred Pages and Up', 'dimitri', 'owner', 260),
  ('Six Hundred Pages and Up', 'ada', 'member', 200),
  ('Six Hundred Pages and Up', 'mira', 'member', 31),
  ('The Marlow Cousins', 'ada', 'owner', 150),
  ('The Marlow Cousins', 'hugo', 'member', 149)
) as member (club, username, role, days);

insert into public.club_genres (club_id, genre_slug) values
  (pg_temp.id_of('Thursday Readers'), 'literary_fiction'),
  (pg_temp.id_of('Thursday Readers'), 'classics'),
  (pg_temp.id_of('Murder Before Breakfast'), 'mystery'),
  (pg_temp.id_of('Six Hundred Pages and Up'), 'historical_fiction'),
  (pg_temp.id_of('The Marlow Cousins'), 'childrens');

insert into public.club_join_requests (club_id, user_id, status, requested_at) values
  (pg_temp.id_of('Thursday Readers'), pg_temp.id_of('edith'), 'pending', pg_temp.days_ago(1));
insert into private.club_invitations (club_id, inviter_id, invitee_id, created_at) values
  (pg_temp.id_of('Murder Before Breakfast'), pg_temp.id_of('ben'), pg_temp.id_of('ada'), pg_temp.days_ago(3));

-- The order of rows is the order in Up next.
insert into public.club_books (id, club_id, work_id, status, started_on, ends_on, added_by, created_at)
select
  pg_temp.id_of(club || ' reads ' || title), pg_temp.id_of(club), pg_temp.id_of(title), status,
  current_date - started, current_date - ended, pg_temp.id_of(added_by), pg_temp.days_ago(coalesce(started, 20))
from (values
  ('Thursday Readers', 'The Leopard', 'finished', 190, 148, 'clara'),
  ('Thursday Readers', 'Cold Comfort Farm', 'finished', 140, 99, 'ada'),
  ('Thursday Readers', 'Things Fall Apart', 'finished', 92, 50, 'dimitri'),
  ('Thursday Readers', 'Middlemarch', 'current', 42, -28, 'clara'),
  ('Thursday Readers', 'The Makioka Sisters', 'upcoming', null, null, 'ada'),
  ('Thursday Readers', 'The Lonely Londoners', 'upcoming', null, null, 'clara'),
  ('Thursday Readers', 'The Enchanted April', 'upcoming', null, null, 'clara'),
  ('Murder Before Breakfast', 'The Moonstone', 'finished', 80, 20, 'ben'),
  ('Murder Before Breakfast', 'Gaudy Night', 'current', 14, -16, 'ben'),
  ('Murder Before Breakfast', 'The Daughter of Time', 'upcoming', null, null, 'farid'),
  ('Six Hundred Pages and Up', 'The Count of Monte Cristo', 'current', 33, -60, 'dimitri'),
  ('Six Hundred Pages and Up', 'Les Misérables', 'upcoming', null, null, 'dimitri'),
  ('The Marlow Cousins', 'Emil and the Detectives', 'finished', 100, 70, 'ada'),
  ('The Marlow Cousins', 'The Hobbit', 'upcoming', null, null, 'hugo')
) as book (club, title, status, started, ended, added_by);

insert into public.club_book_sections (
  id, club_book_id, label_kind, label_from, through_percent, due_on
)
select
  pg_temp.id_of('Middlemarch part ' || part), pg_temp.id_of('Thursday Readers reads Middlemarch'), 'part', part,
  part * 12.5, current_date - 42 + part * 8
from generate_series(1, 8) part;

insert into public.club_discussion_questions (id, club_book_section_id, body, author_id)
select pg_temp.id_of(body), pg_temp.id_of('Middlemarch part ' || part), body, pg_temp.id_of(author)
from (values
  (1, 'clara', 'What does Dorothea think she is marrying?'),
  (1, 'ada', 'Which of the sisters would you rather sit next to at dinner?'),
  (3, 'clara', 'Fred says he is sorry. Is he?'),
  (5, 'ada', 'Has anybody in this town ever read another person rightly?'),
  (8, 'clara', 'Who got the ending they deserved, and who got a better one?')
) as question (part, author, body);

update public.shared_reads read
set created_at = book.created_at
from public.club_books book
where book.id = read.club_book_id;

insert into private.shared_read_members (shared_read_id, user_id, joined_at, place)
select read.id, pg_temp.id_of(username), pg_temp.days_ago(days), place
from (values
  ('Thursday Readers reads Middlemarch', 'clara', 41, 79.8),
  ('Thursday Readers reads Middlemarch', 'ada', 38, 62.0),
  ('Thursday Readers reads Middlemarch', 'dimitri', 29, 31.0),
  ('Murder Before Breakfast reads Gaudy Night', 'ben', 12, 62.3),
  ('Six Hundred Pages and Up reads The Count of Monte Cristo', 'dimitri', 33, 50.1)
) as reader (club_book, username, days, place)
join public.shared_reads read on read.club_book_id = pg_temp.id_of(club_book);

insert into public.club_announcements (club_id, body, author_id, created_at) values
  (pg_temp.id_of('Thursday Readers'), 'We have the back room until half past nine from now on. Bring a cushion, the good chairs are gone.', pg_temp.id_of('clara'), pg_temp.days_ago(16)),
  (pg_temp.id_of('Thursday Readers'), 'Middlemarch has eight parts and so do our evenings. Nobody has to keep up, everybody has to keep quiet about part eight.', pg_temp.id_of('ada'), pg_temp.days_ago(4)),
  (pg_temp.id_of('Murder Before Breakfast'), 'Guesses for Gaudy Night go into the biscuit tin until Sunday.', pg_temp.id_of('ben'), pg_temp.days_ago(2));

insert into public.club_events (
  id, club_id, club_book_id, club_book_section_id, title, description, starts_at, time_zone, location_text,
  meeting_url, created_by, cancelled_at, created_at
)
select
  pg_temp.id_of(title), pg_temp.id_of(club), pg_temp.id_of(club_book), pg_temp.id_of(section), title, description,
  current_date + days + time '19:00', 'Europe/London', location, url, pg_temp.id_of(creator),
  case when is_cancelled then pg_temp.days_ago(1) end, pg_temp.days_ago(45)
from (values
  ('Thursday Readers', 'Thursday Readers reads Things Fall Apart', null, 'Things Fall Apart, the whole of it', null, -50, 'Winther''s Books, back room', null, 'clara', false),
  ('Thursday Readers', 'Thursday Readers reads Middlemarch', 'Middlemarch part 2', 'Middlemarch, the first evening', 'Parts one and two.', -22, 'Winther''s Books, back room', null, 'clara', false),
  ('Thursday Readers', 'Thursday Readers reads Middlemarch', 'Middlemarch part 6', 'Middlemarch, the second evening', 'Up to the end of part six. Whoever is behind may listen from the stairs.', 6, 'Winther''s Books, back room', 'https://meet.example.com/thursday', 'ada', false),
  ('Thursday Readers', 'Thursday Readers reads Middlemarch', 'Middlemarch part 8', 'Middlemarch, the end', null, 27, 'Winther''s Books, back room', null, 'clara', false),
  ('Thursday Readers', null, null, 'Walk to the real Lowick', 'There is none, as it turns out.', 12, 'Station, platform 2', null, 'hugo', true),
  ('Murder Before Breakfast', 'Murder Before Breakfast reads Gaudy Night', null, 'Opening the biscuit tin', null, 5, null, 'https://meet.example.com/biscuits', 'ben', false)
) as event (club, club_book, section, title, description, days, location, url, creator, is_cancelled);

insert into public.club_event_rsvps (event_id, user_id, response)
select pg_temp.id_of(event), pg_temp.id_of(username), response
from (values
  ('Things Fall Apart, the whole of it', 'clara', 'going'), ('Things Fall Apart, the whole of it', 'ada', 'going'),
  ('Middlemarch, the first evening', 'clara', 'going'), ('Middlemarch, the first evening', 'ada', 'going'),
  ('Middlemarch, the first evening', 'hugo', 'not_going'), ('Middlemarch, the second evening', 'clara', 'going'),
  ('Middlemarch, the second evening', 'dimitri', 'maybe'), ('Opening the biscuit tin', 'ben', 'going'),
  ('Opening the biscuit tin', 'edith', 'going')
) as answer (event, username, response);

insert into public.club_event_attendance (event_id, user_id)
select event_id, user_id
from public.club_event_rsvps
join public.club_events on id = event_id
where response = 'going' and starts_at < now();

insert into private.club_polls (id, club_id, created_by, closes_at, created_at) values
  (pg_temp.id_of('summer poll'), pg_temp.id_of('Thursday Readers'), pg_temp.id_of('clara'), pg_temp.days_ago(-4), pg_temp.days_ago(2));
insert into private.club_poll_options (id, poll_id, work_id, position)
select pg_temp.id_of('summer poll ' || title), pg_temp.id_of('summer poll'), pg_temp.id_of(title), position
from unnest('{The Street,Kokoro,Voss}'::text[]) with ordinality as option (title, position);
insert into private.club_poll_votes (poll_id, user_id, option_id) values
  (pg_temp.id_of('summer poll'), pg_temp.id_of('clara'), pg_temp.id_of('summer poll Kokoro')),
  (pg_temp.id_of('summer poll'), pg_temp.id_of('hugo'), pg_temp.id_of('summer poll The Street')),
  (pg_temp.id_of('summer poll'), pg_temp.id_of('dimitri'), pg_temp.id_of('summer poll Voss'));

insert into private.club_pick_lists (id, club_id, name, kind, created_at) values
  (pg_temp.id_of('busy months'), pg_temp.id_of('Thursday Readers'), 'Short, for busy months', 'curated', pg_temp.days_ago(300)),
  (pg_temp.id_of('wishes'), pg_temp.id_of('Thursday Readers'), 'Wishes', 'voted', pg_temp.days_ago(299));
insert into private.club_pick_books (list_id, work_id, position)
select pg_temp.id_of('busy months'), pg_temp.id_of(title), position
from unnest('{Chess Story,Ethan Frome,The Invention of Morel,Passing}'::text[]) with ordinality as picked (title, position);
insert into private.club_pick_candidates (id, club_id, work_id, nominated_by, created_at)
select
  pg_temp.id_of('wish ' || title), pg_temp.id_of('Thursday Readers'), pg_temp.id_of(title),
  pg_temp.id_of(username), pg_temp.days_ago(days)
from (values
  ('Oblomov', 'dimitri', 70), ('The Diary of a Nobody', 'hugo', 61), ('Orlando', 'ada', 40), ('The Midwich Cuckoos', 'ben', 12)
) as wish (title, username, days);
insert into private.club_pick_votes (candidate_id, user_id, value)
select
  candidate.id, member.user_id,
  case when pg_temp.pick(candidate.id::text || member.user_id, 4) = 0 then -1 else 1 end
from private.club_pick_candidates candidate
join public.club_members member using (club_id)
where pg_temp.pick(member.user_id::text || candidate.id, 3) > 0;
insert into private.club_pick_candidates (
  club_id, work_id, nominated_by, created_at, status, moderation_reason, moderated_at
) values (
  pg_temp.id_of('Thursday Readers'), pg_temp.id_of('Moby-Dick'), pg_temp.id_of('ben'), pg_temp.days_ago(80),
  'retired', 'We tried. Twice.', pg_temp.days_ago(20)
);
update private.club_pick_settings
set
  overview_list_ids = array[pg_temp.id_of('busy months'), pg_temp.id_of('wishes')],
  outsider_list_ids = array[pg_temp.id_of('busy months')],
  featured_mode = 'manual',
  featured_work_id = pg_temp.id_of('The Enchanted April')
where club_id = pg_temp.id_of('Thursday Readers');


-- Reading together and chats

insert into public.shared_reads (id, work_id, title, created_by, created_at) values
  (pg_temp.id_of('Cold feet'), pg_temp.id_of('The Worst Journey in the World'), 'Cold feet', pg_temp.id_of('ada'), pg_temp.days_ago(25));
insert into public.conversations (kind, shared_read_id, created_at) values
  ('shared_read', pg_temp.id_of('Cold feet'), pg_temp.days_ago(25));
insert into private.shared_read_members (shared_read_id, user_id, role, joined_at, place, invited_by) values
  (pg_temp.id_of('Cold feet'), pg_temp.id_of('ada'), 'host', pg_temp.days_ago(25), 62, null),
  (pg_temp.id_of('Cold feet'), pg_temp.id_of('hugo'), 'member', pg_temp.days_ago(22), 9, pg_temp.id_of('ada')),
  (pg_temp.id_of('Cold feet'), pg_temp.id_of('ben'), 'member', null, 0, pg_temp.id_of('ada'));

-- Reads that are over: those of the clubs' finished books, and some between friends.
insert into public.shared_reads (
  id, work_id, club_id, club_name, club_book_id, title, created_by, created_at, ended_at
)
select
  pg_temp.id_of('the read of ' || id), work_id, club_id, (select name from public.clubs where id = club_id), id, null,
  null::uuid, started_on + time '09:00', ends_on + time '21:00'
from public.club_books
where status = 'finished'
union all
select
  pg_temp.id_of(title), pg_temp.id_of(book), null, null, null, title, pg_temp.id_of('ada'),
  pg_temp.days_ago(days + 30), pg_temp.days_ago(days - 10)
from (values
  ('With every lamp on', 'The Haunting of Hill House', 30),
  ('Back to Manderley', 'Rebecca', 80),
  ('Up the mountain', 'The Magic Mountain', 110)
) as over (title, book, days);
insert into public.conversations (kind, shared_read_id, created_at)
select 'shared_read', id, created_at from public.shared_reads where ended_at is not null;
insert into private.shared_read_members (shared_read_id, user_id, role, joined_at, place)
select read.id, member.user_id, 'member', read.created_at, 100
from public.shared_reads read
join public.club_members member on member.club_id = read.club_id and member.joined_at < read.created_at
where read.ended_at is not null
union all
select
  pg_temp.id_of(title), pg_temp.id_of(username), case username when 'ada' then 'host' else 'member' end,
  pg_temp.days_ago(days), 100
from (values
  ('With every lamp on', '{ada,ben,hugo}'::text[], 55),
  ('Back to Manderley', '{ada,clara}', 105),
  ('Up the mountain', '{ada,dimitri}', 135)
) as over (title, usernames, days)
cross join unnest(usernames) username;
update private.shared_read_members set writing_place = place;

insert into public.conversations (id, kind, name, pair_key, requested_by, accepted_at, created_at)
select
  pg_temp.id_of(chat), kind, name,
  case kind when 'direct' then (
    select string_agg(id::text, ':' order by id) from sample_readers where username = any (members)
  ) end,
  case when is_request then pg_temp.id_of(members[1]) end, null, pg_temp.days_ago(days)
from (values
  ('ada and ben', 'direct', null, '{ada,ben}'::text[], false, 300),
  ('ada and clara', 'direct', null, '{ada,clara}', false, 800),
  ('edith and ada', 'direct', null, '{edith,ada}', true, 2),
  ('Station bookstall', 'group', 'Station bookstall', '{ada,ben,hugo}', false, 120)
) as chat (chat, kind, name, members, is_request, days);

insert into public.conversation_members (conversation_id, user_id, is_admin, joined_at)
select pg_temp.id_of(chat), pg_temp.id_of(username), is_admin, pg_temp.days_ago(120)
from (values
  ('ada and ben', 'ada', false), ('ada and ben', 'ben', false), ('ada and clara', 'ada', false),
  ('ada and clara', 'clara', false), ('edith and ada', 'edith', false), ('edith and ada', 'ada', false),
  ('Station bookstall', 'hugo', true), ('Station bookstall', 'ada', false), ('Station bookstall', 'ben', false)
) as member (chat, username, is_admin);

-- `place` is how far into the book a reader must be to see the message.
create temporary table sample_messages as
select
  coalesce(
    (select id from public.conversations where id = pg_temp.id_of(chat)),
    (select id from public.conversations where club_id = pg_temp.id_of(chat)),
    (
      select conversation.id
      from public.conversations conversation
      join public.shared_reads read on read.id = conversation.shared_read_id
      where pg_temp.id_of(chat) in (read.id, read.club_book_id)
    )
  ) as conversation_id,
  said.*
from (values
  ('ada and ben', 'ben', 74.0, 'Did you start the Sayers?', null, null::numeric),
  ('ada and ben', 'ada', 73.8, 'Last night. I was going to read one chapter.', null, null),
  ('ada and ben', 'ben', 73.7, 'And?', null, null),
  ('ada and ben', 'ada', 73.6, 'I am typing this with my eyes closed.', null, null),
  ('ada and ben', 'ben', 26.0, 'Next one after that. You will never trust a church bell again.', 'The Nine Tailors', null),
  ('ada and ben', 'ada', 25.5, 'On the list. The long list.', null, null),
  ('ada and ben', 'ben', 1.4, 'Saturday, bookstall, ten o''clock? They have a new crate.', null, null),
  ('ada and ben', 'ben', 1.3, 'Bring a bag.', null, null),
  ('ada and clara', 'clara', 200.0, 'A customer asked for "the green book from the window". I sold him this.', 'The Enchanted April', null),
  ('ada and clara', 'ada', 199.0, 'Is it green?', null, null),
  ('ada and clara', 'clara', 198.9, 'It is now.', null, null),
  ('ada and clara', 'ada', 50.0, 'You wrote in my Middlemarch.', null, null),
  ('ada and clara', 'clara', 49.0, 'You lent it to me.', null, null),
  ('edith and ada', 'edith', 47.0, 'Good evening. I liked your list of houses and wondered whether you know this one. The cat and I think it belongs there.', 'The Children of Green Knowe', null),
  ('Station bookstall', 'hugo', 500.0, 'Who has the tote bag?', null, null),
  ('Station bookstall', 'ben', 499.0, 'Which one?', null, null),
  ('Station bookstall', 'ada', 498.0, 'There is more than one?', null, null),
  ('Station bookstall', 'hugo', 30.0, 'Found, two pounds, all the pages there:', 'Little Nemo in Slumberland', null),
  ('Station bookstall', 'ada', 29.0, 'Oh, well done.', null, null),
  ('Thursday Readers', 'clara', 130.0, 'Cake on Thursday: who and which?', null, null),
  ('Thursday Readers', 'dimitri', 128.0, 'I bring the one with plums.', null, null),
  ('Thursday Readers', 'hugo', 127.0, 'I bring an appetite.', null, null),
  ('Thursday Readers', 'ada', 20.0, 'The poll for the summer is open. Please vote before Clara counts her own vote twice.', null, null),
  ('Thursday Readers reads Middlemarch', 'clara', 600.0, 'Off we go. Say where you are when you write, and nobody gets ahead of themselves.', null, null),
  ('Thursday Readers reads Middlemarch', 'ada', 420.0, 'The honeymoon in Rome is one of the loneliest things I have ever read.', null, 25),
  ('Thursday Readers reads Middlemarch', 'dimitri', 300.0, 'So the uncle is the joke, and then suddenly he isn''t.', null, 25),
  ('Thursday Readers reads Middlemarch', 'clara', 150.0, 'The will! The nerve of the man!', null, 50),
  ('Thursday Readers reads Middlemarch', 'ada', 148.0, 'I said it out loud on the train.', null, 50),
  ('Thursday Readers reads Middlemarch', 'clara', 31.0, 'I need somebody else to reach part seven, quickly.', null, 75),
  ('Cold feet', 'ada', 560.0, 'Blankets allowed. Penguins from part two.', null, null),
  ('Cold feet', 'hugo', 400.0, 'I am cold and it is the introduction.', null, 5),
  ('Cold feet', 'ada', 90.0, 'The tent. Hugo, when you get to the tent, ring me.', null, 45)
) as said (chat, username, hours, body, title, place);

insert into public.messages (conversation_id, sender_id, body, work_id, position_percent, created_at)
select conversation_id, pg_temp.id_of(username), body, pg_temp.id_of(title), place, pg_temp.days_ago(hours / 24)
from sample_messages
order by hours desc;

insert into public.message_reactions (message_id, user_id, conversation_id, reaction)
select message.id, pg_temp.id_of(username), message.conversation_id, reaction
from (values
  ('I am typing this with my eyes closed.', 'ben', 'laugh'),
  ('It is now.', 'ada', 'laugh'),
  ('I bring the one with plums.', 'clara', 'love'),
  ('I bring the one with plums.', 'ada', 'like'),
  ('Found, two pounds, all the pages there:', 'ben', 'wow'),
  ('I said it out loud on the train.', 'clara', 'book')
) as reacted (body, username, reaction)
join public.messages message using (body);

-- Ada has read everything but the last two days; the others are up to date.
update public.conversation_members member
set last_read_id = coalesce((
  select max(id)
  from public.messages message
  where message.conversation_id = member.conversation_id
    and (
      member.user_id <> pg_temp.id_of('ada')
      or created_at < pg_temp.days_ago(2)
      or sender_id = member.user_id
    )
), 0);


-- Charts: two weeks up to last Sunday, with places that have moved in between.

create temporary table sample_charts as
select
  *,
  row_number() over (partition by genre, weeks_ago order by demand, title) as rank
from (
  select
    genre, genre_name, weeks_ago, work.id as work_id, title, split_part(authors, '; ', 1) as author,
    pg_temp.pick(title || genre, 1000) + pg_temp.pick(title || weeks_ago, 90) as demand
  from (values
    ('all', 'All books', 'classics'), ('fiction', 'Fiction', 'literary_fiction'),
    ('crime', 'Crime and thrillers', 'mystery'), ('fantasy', 'Fantasy and science fiction', 'fantasy'),
    ('children', 'Children''s books', 'childrens'), ('nonfiction', 'Nonfiction', 'nonfiction')
  ) as chart (genre, genre_name, slug)
  join sample_works work on slug = any (string_to_array(genres, ' '))
  cross join generate_series(0, 2) weeks_ago
) weekly;

update private.settings set is_charts_public = true;

insert into public.chart_weeks (id, starts_on, ends_on)
select pg_temp.id_of('chart ' || weeks_ago), sunday - 6 - 7 * weeks_ago, sunday - 7 * weeks_ago
from generate_series(0, 1) weeks_ago
cross join (select date_trunc('week', current_date::timestamp)::date - 1 as sunday) last_week;

insert into public.chart_entries (
  chart_week_id, genre, genre_name, title, rank, author, movement, is_new, nights_on_chart,
  max_sales_jump_pct, work_id
)
select
  pg_temp.id_of('chart ' || this.weeks_ago), this.genre, this.genre_name, this.title, this.rank,
  nullif(this.author, ''), case when before.rank <= 10 then before.rank - this.rank end, before.rank > 10,
  case when before.rank > 10 then 5 else 14 + pg_temp.pick(this.title, 60) end - this.weeks_ago,
  case
    when pg_temp.pick(this.title || 'jump', 3) > 0
    then 10 + pg_temp.pick(this.title || this.weeks_ago, 290)
  end,
  -- Some books of the stores aren't found in the catalog.
  case when pg_temp.pick(this.title || 'found', 6) > 0 then this.work_id end
from sample_charts this
join sample_charts before
  on before.genre = this.genre and before.work_id = this.work_id and before.weeks_ago = this.weeks_ago + 1
where this.rank <= 10 and this.weeks_ago < 2;


-- A few words for the Japanese dictionary, until the whole of it is loaded. The meanings of one entry
-- are divided by semicolons.
insert into private.japanese_entries (sequence, headword, reading, forms, is_common, senses)
select
  row_number() over (), headword, reading, array_remove(array[headword, reading], null), true,
  jsonb_build_array(jsonb_build_object('pos', string_to_array(pos, ' '), 'glosses', string_to_array(glosses, '; ')))
from (values
  ('猫', 'ねこ', 'n', 'cat'),
  ('吾輩', 'わがはい', 'pn', 'I; me (said pompously)'),
  ('名前', 'なまえ', 'n', 'name'),
  ('本', 'ほん', 'n', 'book'),
  ('本屋', 'ほんや', 'n', 'bookshop'),
  ('図書館', 'としょかん', 'n', 'library'),
  ('物語', 'ものがたり', 'n', 'tale; story'),
  ('小説', 'しょうせつ', 'n', 'novel'),
  ('詩', 'し', 'n', 'poem; poetry'),
  ('作家', 'さっか', 'n', 'author; writer'),
  ('言葉', 'ことば', 'n', 'word; language'),
  ('文字', 'もじ', 'n', 'letter; character'),
  ('頁', 'ページ', 'n', 'page'),
  ('先生', 'せんせい', 'n', 'teacher'),
  ('学校', 'がっこう', 'n', 'school'),
  ('友達', 'ともだち', 'n', 'friend'),
  ('雪', 'ゆき', 'n', 'snow'),
  ('雪国', 'ゆきぐに', 'n', 'snow country'),
  ('春', 'はる', 'n', 'spring'),
  ('夏', 'なつ', 'n', 'summer'),
  ('秋', 'あき', 'n', 'autumn'),
  ('冬', 'ふゆ', 'n', 'winter'),
  ('月', 'つき', 'n', 'moon; month'),
  ('星', 'ほし', 'n', 'star'),
  ('銀河', 'ぎんが', 'n', 'Milky Way; galaxy'),
  ('鉄道', 'てつどう', 'n', 'railway'),
  ('夜', 'よる', 'n', 'night; evening'),
  ('朝', 'あさ', 'n', 'morning'),
  ('道', 'みち', 'n', 'road; way'),
  ('川', 'かわ', 'n', 'river'),
  ('山', 'やま', 'n', 'mountain'),
  ('海', 'うみ', 'n', 'sea'),
  ('人間', 'にんげん', 'n', 'human being'),
  ('心', 'こころ', 'n', 'heart; mind'),
  ('夢', 'ゆめ', 'n', 'dream'),
  ('草枕', 'くさまくら', 'n', 'sleeping away from home'),
  ('行く', 'いく', 'v5k-s vi', 'to go'),
  ('来る', 'くる', 'vk vi', 'to come'),
  ('する', null, 'vs-i vt', 'to do'),
  ('読む', 'よむ', 'v5m vt', 'to read'),
  ('書く', 'かく', 'v5k vt', 'to write'),
  ('話す', 'はなす', 'v5s vt', 'to speak; to tell'),
  ('食べる', 'たべる', 'v1 vt', 'to eat'),
  ('見る', 'みる', 'v1 vt', 'to see; to watch'),
  ('忘れる', 'わすれる', 'v1 vt', 'to forget'),
  ('笑う', 'わらう', 'v5u vi', 'to laugh; to smile'),
  ('美しい', 'うつくしい', 'adj-i', 'beautiful'),
  ('寒い', 'さむい', 'adj-i', 'cold (of weather)'),
  ('長い', 'ながい', 'adj-i', 'long'),
  ('静か', 'しずか', 'adj-na', 'quiet; calm'),
  ('勉強', 'べんきょう', 'n vs', 'study')
) as entry (headword, reading, pos, glosses);


-- What readers send to the catalog: covers that wait for Mira, and what became of others.
insert into public.editions (
  id, work_id, title, publisher, published_year, page_count, format, language, isbn_13, source, submitted_by
) values
  (
    pg_temp.id_of('clara proposes Mansfield Park'), pg_temp.id_of('Mansfield Park'), 'Mansfield Park',
    'Nightjar Press', 1978, 472, 'paperback', 'eng', '9794000990027', 'user', pg_temp.id_of('clara')
  ),
  (
    pg_temp.id_of('ada proposes Forty Puddings of the Parish'), pg_temp.id_of('Forty Puddings of the Parish'),
    null, null, 1951, 44, 'other', 'eng', null, 'user', pg_temp.id_of('ada')
  );
update public.owned_copies
set edition_id = proposed.id
from public.editions proposed
where proposed.source = 'user' and owned_copies.user_id = submitted_by
  and owned_copies.work_id = proposed.work_id;

insert into private.cover_submissions (
  id, user_id, copy_id, work_id, edition_id, status, reason, reviewed_by, reviewed_at, created_at
)
select
  pg_temp.id_of(username || ' sends ' || title), copy.user_id, copy.id, copy.work_id, copy.edition_id,
  sent.status, reason,
  case when sent.status <> 'pending' then pg_temp.id_of('mira') end,
  case when sent.status <> 'pending' then pg_temp.days_ago(days - 2) end,
  pg_temp.days_ago(days)
from (values
  ('ada', 'Gormenghast', 'approved', null, 24),
  ('ada', 'East of Eden', 'rejected', 'The photo is blurred. Could you try again by daylight?', 9),
  ('ben', 'The Thirty-Nine Steps', 'pending', null, 4.2),
  ('clara', 'Mansfield Park', 'pending', null, 2.6),
  ('ada', 'Forty Puddings of the Parish', 'pending', null, 1.1)
) as sent (username, title, status, reason, days)
join lateral (
  select *
  from public.owned_copies
  where user_id = pg_temp.id_of(username) and work_id = pg_temp.id_of(title) and edition_id is not null
  order by id
  limit 1
) copy on true;

insert into public.covers (id, work_id, edition_id, image_url)
select new_id, work_id, edition_id, 'http://covers.invalid/' || new_id || '.svg'
from private.cover_submissions
cross join (select pg_temp.id_of('the approved Gormenghast') as new_id) added
where cover_submissions.status = 'approved';
update public.owned_copies
set cover_selection = 'selected', cover_id = pg_temp.id_of('the approved Gormenghast')
where id in (select copy_id from private.cover_submissions where status = 'approved');

-- The local server has these photos.
insert into private.evidence_photos (submission_id, kind, path)
select id, kind, id || '/' || kind || '-' || photos || '.jpg'
from private.cover_submissions
join (values
  ('The Thirty-Nine Steps', 'steps'), ('Mansfield Park', 'park'), ('Forty Puddings of the Parish', 'puddings')
) as taken (title, photos) on work_id = pg_temp.id_of(title)
cross join unnest('{front,isbn,copyright}'::text[]) kind;
insert into storage.objects (bucket_id, name, version, metadata)
select
  'catalog-evidence', path, 'sample-' || regexp_replace(path, '^.*/(.*)-(.*)[.]jpg$', '\2-\1'),
  '{"size": 15000, "mimetype": "image/jpeg"}'
from private.evidence_photos;

insert into private.catalog_corrections (
  id, user_id, work_id, suggested, status, decisions, reason, reviewed_at, created_at
)
select
  pg_temp.id_of('ada corrects ' || title), pg_temp.id_of('ada'), pg_temp.id_of(title), suggested, status,
  decisions, reason, case when status <> 'pending' then pg_temp.days_ago(days - 1) end,
  pg_temp.days_ago(days)
from (values
  ('Animal Farm', '{"first_published_year": 1945}'::jsonb, 'accepted', '{"first_published_year": "accepted"}'::jsonb, null, 40),
  ('Bleak House', '{"first_published_year": 1853, "subtitle": "The one with the fog"}', 'partly_accepted', '{"first_published_year": "accepted", "subtitle": "declined"}', 'It is the one with the fog. The title page doesn''t say so.', 15),
  ('Beowulf', '{"authors": ["Anonymous"]}', 'declined', '{"authors": "declined"}', 'Nobody knows who wrote it, so the catalog names nobody.', 6),
  ('Around the World in Eighty Days', '{"genres": "There is no science fiction in it, only trains."}', 'pending', null, null, 0.4)
) as sent (title, suggested, status, decisions, reason, days);

insert into private.catalog_notices (user_id, kind, decision, decisions, reason, work_id, created_at)
select user_id, 'cover', status, null, reason, work_id, reviewed_at
from private.cover_submissions
where status <> 'pending'
union all
select user_id, 'correction', status, decisions, reason, work_id, reviewed_at
from private.catalog_corrections
where status <> 'pending';
update private.catalog_notices set read_at = created_at + interval '1 day' where created_at < pg_temp.days_ago(10);

-- What readers scanned in vain. Some of it has come into the catalog since.
insert into private.catalog_lookups (isbn_13, lookup_count, first_seen_at, last_seen_at, last_result, resolved_at)
select
  isbn, times, pg_temp.days_ago(first_days), pg_temp.days_ago(last_days), result,
  case when result in ('in_catalog', 'upgraded', 'created') then pg_temp.days_ago(last_days - 0.1) end
from (values
  ('9794000990034', 7, 60, 0.3, 'not_found'),
  ('9794000990041', 1, 1.5, 1.5, null),
  ('9794000990058', 3, 20, 2, 'source_error'),
  ('9780316769174', 12, 90, 3, 'in_open_library'),
  ('9794000990065', 2, 31, 12, 'not_found'),
  ('9780553803709', 4, 45, 18, 'upgraded'),
  ('9780441627400', 1, 50, 50, 'created')
) as scanned (isbn, times, first_days, last_days, result);
insert into private.rejected_matches (isbn_13, open_library_edition_id, reason, reject_count, last_rejected_at) values
  ('9780316769174', 'OL7361433M', 'wrong_details', 2, pg_temp.days_ago(3)),
  ('9794000990058', 'OL24217518M', 'different_book', 1, pg_temp.days_ago(11));

-- Farid has begun to bring his books over from another service.
insert into public.library_imports (id, user_id, source, status, options, row_count, created_at)
values (
  md5('import of farid')::uuid, pg_temp.id_of('farid'), 'storygraph', 'reviewing',
  '{"ratings": "ignore", "reviews": "reviews", "notes": "notes"}', 27, pg_temp.days_ago(0.1)
);

insert into public.library_import_rows (import_id, row_number, title, author, fields, status, work_id)
select
  md5('import of farid')::uuid, place, card.title, card.authors[1],
  private.import_fields(jsonb_build_object(
    'shelf', case when place % 4 = 0 then 'to_read' when place = 7 then 'reading' else 'read' end,
    'reads', case when place % 4 = 1 then jsonb_build_array(
      jsonb_build_object('endedOn', (pg_temp.days_ago(300 + 40 * place))::date)
    ) end,
    'rating', case when place % 3 = 1 then 3.25 + place % 7 * 0.25 end,
    'owned', place % 6 = 2
  )),
  'matched', work.id
from (
  select id, row_number() over (order by md5(id::text)) as place
  from public.works
  where status = 'verified'
  limit 24
) as work
cross join lateral private.work_card(work.id) as card;

insert into public.library_import_rows (import_id, row_number, title, author, isbn_13, fields, status, candidates)
select
  md5('import of farid')::uuid, place, title, author, isbn, private.import_fields(fields),
  case when candidates = '[]' then 'not_found' else 'needs_review' end, candidates
from (values
  (
    25, 'The Hainish Novels', 'Ursula K. Le Guin', null,
    '{"shelf": "read", "rating": 4.75, "readCount": 2, "owned": true, "format": "paperback",
      "review": "Snow, doors and long walks. I would follow her anywhere, and have."}'::jsonb,
    '[{"olWorkId": "OL15W", "title": "The Left Hand of Darkness", "authors": ["Ursula K. Le Guin"], "year": 1969,
       "editionCount": 78, "pageCount": 304},
      {"olWorkId": "OL16W", "title": "The Dispossessed", "authors": ["Ursula K. Le Guin"], "year": 1974,
       "editionCount": 61, "pageCount": 387}]'::jsonb
  ),
  (
    26, 'The Martian', null, null, '{"shelf": "to_read", "format": "ebook"}',
    '[{"olWorkId": "OL3W", "title": "The Martian", "authors": ["Andy Weir"], "year": 2011, "editionCount": 40}]'
  ),
  (27, 'Rice, Saffron, Patience', 'Theo Namdar', '9794000990072', '{"shelf": "read", "owned": true}', '[]')
) as unclear (place, title, author, isbn, fields, candidates);


-- Nell is the one whom the app still has to welcome.
insert into public.seen_tips (user_id, tip)
select id, tip
from sample_readers
cross join (values ('welcome'), ('whats_new_2')) as seen (tip)
where username <> 'nell';


drop table
  sample_works, sample_readers, sample_reviews, sample_open_reads, sample_stopped_reads, sample_shelves,
  sample_messages, sample_charts;
